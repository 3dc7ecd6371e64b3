#pragma once
#include <QList>
#include <QString>

/// An element of a layout's text: name(key=value key=(...) ...). A value in brackets has items. What the words mean is decided by
/// LayoutReader.
struct LayoutText {
    QString name, text;
    QList<LayoutText> items;
    int line = 0;

    const LayoutText *find(QAnyStringView key) const;                        ///< in any letter case; null when it isn't there
    QString get(QAnyStringView key, const QString &otherwise = "") const;
    bool has(QAnyStringView key) const { return find(key); }

    /// The elements of a file. Lines that are none ("release 9;", "// a remark") are passed over. Throws LayoutError.
    static QList<LayoutText> read(const QString &text, const QString &file);
};
