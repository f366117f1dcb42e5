#pragma once

#include "core/ui/panel.h"

// The pictures of the E by acuity, in the two orders in which devices number them. The last two are larger
// than any on a chart; a game that doesn't have them takes first(11).
inline const QStringList smallestFirst =
    u"1_0 0_8 0_6 0_5 0_4 0_3 0_25 0_2 0_15 0_12 0_1 0_0_3 0_0_1"_s.split(u' ');
inline const QStringList largestFirst =
    u"0_1 0_12 0_15 0_2 0_25 0_3 0_4 0_5 0_6 0_8 1_0 0_0_3 0_0_1"_s.split(u' ');

// Degrees for an E that opens to an E_SIGN_DIR (any other number: to the right), or after quarter turns.
double turnOfDirection(int direction);
inline double turnOfQuarters(int quarters) { return 90.0 * (quarters % 4); }

// In the size that the picture has. Without a picture, the image keeps the one that it shows.
void showInItsSize(const Image& image, const QString& picture);

// Shows the E in the size of its picture. For an index outside the list it keeps the picture that it has.
void showE(const Image& e, const QString& size, double turn);
void showE(const Image& e, const QStringList& sizes, int index, double turn);

struct LensSign : Child<Image> {
    using Child::Child;
    void show(bool isPlus) const {
        setPicture(isPlus ? u"Texture/Common/zhengjing"_s : u"Texture/Common/fujing"_s);
    }
};
