#pragma once

#include <optional>

#include "net/messages/trainings.h"
#include "platform/scene.h"

// How the result of a training reads: on the screen, on paper and on the ticket.

using TrainingResult = Model_cmd_peopletrainlist_sucItem;

QString minutesText(quint32 seconds);  // 100 s: "1.67"
// "0.85": "85%". A blank text gives an empty one; any other that is no number stays as it is.
QString rateText(const QString& fraction);
inline quint32 wrongCount(quint32 total, quint32 correct) { return total > correct ? total - correct : 0; }

// The block that shows a result.
struct TrainingBlock {
    struct Entry {
        const char* node;
        QString text;
    };

    QString prefab;
    QList<Entry> texts;
};
std::optional<TrainingBlock> trainingBlock(const TrainingResult& result);  // none: no kind of training

// The filled block, as the last child of the parent; none for a result that has none.
SceneObject addTrainingBlock(const SceneObject& parent, const TrainingResult& result);
