/*
 * Turns a reported direction into an angle and gives an image its picture in the picture's own
 * size; the list form of showE looks up a name and hands it to the other form.
 */
#include "views/optotypes.h"

#include "core/gamedata.h"
#include "patients/lenses.h"

double turnOfDirection(int direction) {
    switch (static_cast<E_SIGN_DIR>(direction)) {
        case E_SIGN_DIR::LEFT: return SubGameConfig::LeftQuaternion;
        case E_SIGN_DIR::UP: return SubGameConfig::UpQuaternion;
        case E_SIGN_DIR::DOWN: return SubGameConfig::DownQuaternion;
        default: return SubGameConfig::RightQuaternion;
    }
}

void showInItsSize(const Image& image, const QString& picture) {
    // An unchanged picture returns early, so a size set since then stays.
    if (picture.isEmpty() || picture == image.picture()) return;
    image.setPicture(picture);
    image.setSize(image.pictureSize());
}

void showE(const Image& e, const QString& size, double turn) {
    if (!size.isEmpty()) showInItsSize(e, u"Texture/Common/E/"_s + size);
    e.setTurn(turn);
    e.setActive(true);
}

void showE(const Image& e, const QStringList& sizes, int index, double turn) {
    // Out of range, as with -1, value() gives an empty string: no new picture, but the E still
    // turns and shows.
    showE(e, sizes.value(index), turn);
}
