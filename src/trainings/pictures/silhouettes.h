#pragma once

#include <QString>
#include <span>

// Things that a child can name, each drawn in one colour into a square of 100. The trainings' pictures that
// aren't deployed are made of them.
struct Silhouette {
    const char* name;
    const char* colour;        // its own, where a training doesn't ask for red or blue
    const char* body;          // SVG elements, filled
    const char* limbs = "";    // the data of a path, drawn as thick lines
    const char* holes = "";    // SVG elements in the colour of the ground
    const char* creases = "";  // the data of a path, drawn as thin lines in the colour of the ground

    QString svg(const QString& ink, const QString& ground) const;  // elements, no document

    static std::span<const Silhouette> all();
    static const Silhouette* named(QStringView name);     // none when there is no such thing
    static const Silhouette& numbered(qsizetype number);  // from 0; after the last comes the first again
};
