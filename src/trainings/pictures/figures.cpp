/*
 * Reads the packaged sheets into a table of drawings by id and hands them out as SVG fragments,
 * recoloured or scaled on request.
 */
#include "trainings/pictures/figures.h"

#include <QDirIterator>
#include <QHash>

#include "platform/text.h"

// A figure must stand on one line whose first quoted text is its id; other lines are skipped.
static QHash<QString, QString> readSheets() {
    QHash<QString, QString> figures;
    for (QDirIterator sheets(u":/packaged/Figures"_s); sheets.hasNext();) {
        QFile sheet(sheets.next());
        if (!sheet.open(QIODevice::ReadOnly)) continue;
        for (const QByteArray& line : sheet.readAll().split('\n'))
            if (line.startsWith("<g id="))
                figures.insert(QString::fromUtf8(line.split('"')[1]), QString::fromUtf8(line));
    }
    return figures;
}

QString figure(const QString& name) {
    static const QHash<QString, QString> figures = readSheets();
    // For "apple #84CC55" the table is asked for "apple", and what follows the space replaces
    // currentColor in this copy, not in the table.
    QString drawn = figures.value(name.section(u' ', 0, 0));
    if (drawn.isEmpty()) return {};
    if (name.contains(u' ')) drawn.replace("currentColor"_L1, name.section(u' ', 1));
    return uR"(<g fill="none" stroke-linecap="round" stroke-linejoin="round">)"_s + drawn + u"</g>"_s;
}

QString figureAt(const QString& name, double x, double y, double side) {
    return format(u"<g transform='translate({0} {1}) scale({2})'>{3}</g>", x, y, side / 100, figure(name));
}
