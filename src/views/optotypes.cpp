#include "views/optotypes.h"

#include "core/gamedata.h"
#include "patients/subgameconfig.h"

double turnOfDirection(int direction) {
    switch (static_cast<E_SIGN_DIR>(direction)) {
        case E_SIGN_DIR::LEFT: return SubGameConfig::LeftQuaternion;
        case E_SIGN_DIR::UP: return SubGameConfig::UpQuaternion;
        case E_SIGN_DIR::DOWN: return SubGameConfig::DownQuaternion;
        default: return SubGameConfig::RightQuaternion;
    }
}

QString pictureOfE(const QString& size) { return u"Texture/Common/E/"_s + size; }

void showE(const Image& e, const QString& size, double turn) {
    if (QString picture = pictureOfE(size); !size.isEmpty() && picture != e.picture()) {
        e.setPicture(picture);
        e.setSize(e.pictureSize());
    }
    e.setTurn(turn);
    e.setActive(true);
}

void showE(const Image& e, const QStringList& sizes, int index, double turn) {
    showE(e, sizes.value(index), turn);
}
