#pragma once

#include "core/ui/panel.h"

// Pictures that are seen through a red and a blue filter.

// One eye's half of a random-dot picture: coloured dots over the black picture of the same figure.
class DotLayer : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    void setTextures(const QString& subTex, const QString& arrowTex) const;
    void setOffset(double share) const;  // moves the dots to the left, by this share of the width
};

// What the two eyes see through a red and a blue filter.
template <class Half = SceneObject>
struct RedBlue {
    Half red, blue;

    // Puts the red half this far to the right of the middle, and the blue one as far to the left.
    void place(double redX) const {
        red.setPosition({redX, 0});
        blue.setPosition({-redX, 0});
    }
    void setActive(bool active) const {
        red.setActive(active);
        blue.setActive(active);
    }
};

// As a member of a view: RedBlueChild<> m_bears{this, "Center/Red", "Center/Blue"};
template <class Half = SceneObject>
struct RedBlueChild : RedBlue<Child<Half>> {
    RedBlueChild(BasePanel* view, const char* red, const char* blue)
        : RedBlue<Child<Half>>{{view, red}, {view, blue}} {}
};

// The pictures of a figure: "FIGURE_red", "FIGURE_blue", and the black one.
struct DotFigure {
    QString name, black;

    // In a folder such as "Texture/Stereo/RandomPoint"; no figure for what is no E_SIGN_DIR.
    static DotFigure e(const QString& folder, int direction);

    // Without a figure, the layers stay as they are.
    void showOn(const DotLayer& red, const DotLayer& blue) const;
};
