#pragma once

#include <QImage>
#include <QStringList>
#include <span>

// A picture that has no file is drawn from its path. Each folder has the drawings for its own views:
//
//     const Drawing drawings[] = {
//         {"Texture/Ball/(red|blue)", [](const QStringList& parts) -> Drawn {
//              return {{64, 64}, format(u"<circle cx='32' cy='32' r='30' fill='{0}'/>", parts[0])};
//          }},
//     };

struct Drawn {
    QSizeF size;
    QString shapes = {};  // SVG elements, with y downwards from the upper left corner...
    QImage pixels = {};   // ...or dots, which stay sharp at any size
};

struct Drawing {
    const char* paths;                        // a regular expression for the whole path
    Drawn (*draw)(const QStringList& parts);  // with what its groups caught; on any thread
};

// Before the first picture is asked for. The first drawing that fits a path draws it.
void addDrawings(std::span<const Drawing> drawings);
