/*
 * Lays out the about window: pictures on the left, texts on the right. The places given here are a
 * starting point, since open() fills the texts, chooses between the pictures and moves the contact
 * lines.
 */
#pragma once
#include "zoqkernel/windows/w_raiz.h"

/// The program's name and version, and where help is found. What the installation's ini file doesn't tell isn't shown.
class w_about : public w_raiz {
public:
    w_about();
    void open() override;

    Picture       p_1         {*this, {.at = {60, 90, 440, 320}, .picture = "recursos\\logo_orvane.gif"}};
    // Lies within the area of p_1 and takes its place when that picture's file isn't found.
    Picture       p_2         {*this, {.at = {160, 90, 230, 200}, .picture = "recursos\\caja.gif", .originalSize = true}};
    StaticText    st_appname2 {*this, {.at = {560, 80, 1280, 128}, .size = -20, .bold = true}};
    StaticText    st_version  {*this, {.at = {560, 216, 1280, 76}, .text = "Versión", .tag = "I:10058#"}};
    StaticText    st_orvane   {*this, {.at = {560, 320, 1280, 84}, .size = -12, .bold = true}};
    // The caption of st_2: open() hides it when there is no telephone.
    StaticText    st_1        {*this, {.at = {560, 416, 620, 76}, .text = "Atención al Cliente:", .tag = "I:50#"}};
    StaticText    st_2        {*this, {.at = {1190, 416, 650, 76}}};
    Hyperlink     shl_1       {*this, {.at = {560, 512, 1280, 76}, .underline = true, .color = 16711680}};
    CommandButton cb_1        {*this, {.at = {1438, 660, 402, 108}, .text = "&Cerrar", .tag = "I:10496#", .tab = 10, .isDefault = true,
                                       .isCancel = true}};
};

