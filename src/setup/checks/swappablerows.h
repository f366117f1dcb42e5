#pragma once

#include <deque>

#include "core/logger.h"
#include "core/ui/objecttool.h"
#include "core/ui/pagedlist.h"
#include "core/ui/swappanel.h"

// Clones of one template, of which a person exchanges two by dragging. Rows are used again as far as they go.
template <class Row>
class SwappableRows {
public:
    // `prepare` gets each new row with its index, `onSwap` the indexes of the dragged row and its target.
    SwappableRows(const SceneObject& parent, QString prefab, size_t fixedRows,
                  std::function<void(Row&, qsizetype)> prepare,
                  std::function<void(qsizetype, qsizetype)> onSwap)
        : m_parent(parent),
          m_prefab(std::move(prefab)),
          m_fixedRows(fixedRows),
          m_prepare(std::move(prepare)),
          m_drag(parent) {
        m_drag.ChangeSucAct = [this, onSwap](const SceneObject& dragged, const SceneObject& target) {
            qsizetype from = indexOf(dragged), to = indexOf(target);
            if (from < 0 || to < 0) return Logger::LogError(u"数据异常！！！"_s);
            onSwap(from, to);
        };
    }

    // For other items than before: a drag that is under way exchanges nothing.
    void resize(size_t count) {
        for (; m_rows.size() > count; m_rows.pop_back()) m_rows.back().go.destroy();
        while (m_rows.size() < count) {
            Row& row = m_rows.emplace_back(GameObjectTool::AddChild(m_parent, m_prefab));
            m_prepare(row, std::ssize(m_rows) - 1);
        }
        m_drag.ClearItem();
        for (size_t i = 0; i < count; ++i) {
            m_rows[i].go.setAsLastSibling();
            if (i >= m_fixedRows) m_drag.AddItem(m_rows[i].go);
        }
    }

    Row& operator[](size_t index) { return m_rows[index]; }

private:
    qsizetype indexOf(const SceneObject& object) const {
        auto row = std::ranges::find(m_rows, object, &Row::go);
        return row == m_rows.end() ? -1 : row - m_rows.begin();
    }

    SceneObject m_parent;
    QString m_prefab;
    size_t m_fixedRows;  // the first so many are neither dragged nor dropped on
    std::function<void(Row&, qsizetype)> m_prepare;
    std::deque<Row> m_rows;
    SwapPanel m_drag;
};
