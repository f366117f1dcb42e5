#pragma once

#include <QList>
#include <QStringList>
#include <array>

// The pictures of the games, and the order in which devices number them.

// Pictures of one folder, in the order in which devices number them.
struct Pictures {
    struct Picture {
        const char* name;
        const char* figure;  // what is drawn when no file has that name, see figures.h
        int side = 0;        // 0: that of the other pictures
    };

    const char* folder;
    int side;
    QList<Picture> list;

    QString path(qint64 index) const;  // empty: there is no such picture
};

extern const Pictures ringtossPrizes, shootingTargets, cubeColours;
extern const Pictures afterImageCircles, afterImageAnimals, afterImageThings;
QStringList afterImageSeries(int key);  // the whole series whose first picture is afterImageAnimals.path(key)

// By the kind of shop.
extern const std::array<Pictures, 3> shopGoods;
QString shopPicture(int kind);

// The food that a mouse gets, by the device's name for it; empty when that can't be the name of a file.
QString foodPicture(const QString& name);

// Adds the drawings for all of these pictures, and for those in the templates of their games.
void addGameDrawings();
