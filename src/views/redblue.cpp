/*
 * Gives the layers of a random-dot picture their textures and shift, and builds the texture names
 * from a folder and a direction.
 */
#include "views/redblue.h"

bool DotLayer::fits(QQuickItem* item) { return SceneObject(item).property("subTex").isValid(); }

void DotLayer::setTextures(const QString& subTex, const QString& arrowTex) const {
    setProperty("subTex", subTex);
    setProperty("arrowTex", arrowTex);
}

// A share divided by a width of 0 is infinite or NaN; it becomes 0.
void DotLayer::setOffset(double share) const { setProperty("offset", std::isfinite(share) ? share : 0); }

DotFigure DotFigure::e(const QString& folder, int direction) {
    // Direction 3 gives "FOLDER/E3" and "FOLDER/E3_black".
    if (direction < 1 || direction > 4) return {};
    QString name = format(u"{0}/E{1}", folder, direction);
    return {name, name + u"_black"_s};
}

void DotFigure::showOn(const DotLayer& red, const DotLayer& blue) const {
    if (name.isEmpty()) return;
    red.setTextures(name + u"_red"_s, black);
    blue.setTextures(name + u"_blue"_s, black);
}
