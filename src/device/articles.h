#pragma once

#include <QStringList>
#include <optional>

#include "core/records/record.h"

// The articles of the lens-reading training: their files, and which one a patient reads next.

struct PlayerUnit;

RECORD(ArticleItem, Record, (QString, content));
RECORD(ArticleRoot, Record, (QList<ArticleItem>, articles));

// The files of articles for the lens-reading training, one for each age.
struct FileManager_Reading {
    static inline const QString folderName = QStringLiteral("Game_PNLensReading_text");

    struct ArticleParser {
        // From the downloaded file, or from the packaged one when the first is missing or has no text.
        // Nothing when that file can't be read as JSON.
        static std::optional<QStringList> GetAllArticleContents(const QString& fileName);
        static std::optional<QStringList> read(const QString& path);
    };
};

bool hasText(const std::optional<QStringList>& articles);  // one that isn't blank

QString articleFileFor(int age);

// What one device still has to give its patient to read: no article twice before all were read.
class ArticleStock {
public:
    std::optional<QString> take(const PlayerUnit& player);  // at random; nothing when there are no articles

private:
    quint32 m_pid = 0;
    QStringList m_articles;
};
