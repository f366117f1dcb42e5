#include "reports/sheets/paging.h"

#include <cmath>

#include "platform/capture.h"
#include "platform/frames.h"

namespace {

constexpr double sheetHeight = 2900;  // of the column
constexpr double leastPiece = 400;    // of a block that goes on on the next sheet

double topOf(const SceneObject& block) { return block.property("y").toDouble(); }

// The given height in the object; where it would cut a line of a Paragraph, the top of that line.
double betweenLines(const SceneObject& object, double y) {
    if (double line = object.property("lineHeight").toDouble()) return std::floor(y / line) * line;
    for (const SceneObject& child : object.children()) {
        double top = topOf(child);
        if (child.activeInHierarchy() && top < y && y < top + child.size().height())
            y = top + betweenLines(child, y - top);
    }
    return y;
}

class Paging {
public:
    Paging(const PagedReport& report, std::function<Routine()> write)
        : m_sheet(report.sheet), m_column(report.column), m_write(std::move(write)) {}

    Routine add(SheetBlock block) {
        const double room = sheetHeight - filled();
        block.object.setAsLastSibling();
        co_await show(block);
        const bool beginsHere = block.object.size().height() > sheetHeight && room >= leastPiece;
        if (filled() > sheetHeight && block.isTail) {
            co_await endSheetAt(startOfEnd(block.object));
        } else if (filled() > sheetHeight && !beginsHere) {
            block.object.setActive(false);
            SceneObject closingLine = block.isResult ? m_column.find(u"downLine"_s) : SceneObject();
            closingLine.setAsLastSibling();
            closingLine.setActive(true);
            co_await write();
            for (const SceneObject& child : m_column.children()) child.setActive(false);
            beginAt(0);
            co_await show(block);
        }
        while (filled() > sheetHeight) co_await endSheetAt(betweenLines(m_column, m_top + sheetHeight));
        m_last = block.object;
    }

    Routine write() {
        co_await nextFrame();
        layOutNow(m_sheet);
        co_await m_write();
        co_await seconds(0.3);
    }

private:
    Routine show(SheetBlock block) {
        block.object.setActive(true);
        co_await seconds(block.settling);
    }

    // What follows the cut stands on the next sheet.
    Routine endSheetAt(double cut) {
        m_sheet.setProperty("to", cut);
        co_await write();
        beginAt(cut);
    }

    // The top of the block before the tail, or of the end of that block when the whole can't move to the next
    // sheet.
    double startOfEnd(const SceneObject& tail) const {
        const double last = topOf(m_last);
        const bool isMovable = last > m_top && m_column.size().height() - last <= sheetHeight;
        return isMovable ? last : betweenLines(m_column, topOf(tail) - leastPiece);
    }

    void beginAt(double top) {
        m_top = top;
        m_sheet.setProperty("from", top);
        m_sheet.setProperty("to", 0);
    }

    double filled() const {
        layOutNow(m_column);
        return m_column.size().height() - m_top;
    }

    SceneObject m_sheet, m_column, m_last;
    std::function<Routine()> m_write;
    double m_top = 0;  // of the sheet in the column: what stands above it is on the sheets before
};

}  // namespace

Routine cutIntoSheets(PagedReport report, std::function<Routine()> write) {
    for (const SheetBlock& block : report.blocks) block.object.setActive(false);
    Paging paging(report, std::move(write));
    for (const SheetBlock& block : report.blocks) co_await paging.add(block);
    co_await paging.write();
}
