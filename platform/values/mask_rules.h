#pragma once
#include "values/mask.h"

/// The rules of one kind of masks: for numbers, for dates and times, or for texts.
class MaskRules {
public:
    explicit MaskRules(MaskKind k, int p = -1) : kind(k), places(p) {}
    virtual ~MaskRules() = default;
    virtual QString show(const Value &value) const = 0;
    virtual Value read(const QString &shown) const = 0;
    virtual bool fits(const QString &) const { return true; }
    virtual bool holds(const QString &) const { return true; }   ///< false for a text that can't be taken in whole
    virtual QString field(const QString &text) const { return show(read(text)); }
    /// Types a character; it replaces the selection, if there is one.
    virtual Edited typed(const QString &text, int caret, int selected, QChar character) const = 0;
    virtual Edited erased(const QString &text, int caret, int selected, bool forward) const = 0;

    const MaskKind kind;
    const int places;
};

using MaskRulesPointer = std::shared_ptr<const MaskRules>;
MaskRulesPointer numberMask(const QString &mask, MaskKind kind);
MaskRulesPointer momentMask(const QString &mask, MaskKind kind);
MaskRulesPointer textMask(const QString &mask);
