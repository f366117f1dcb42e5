/*
 * Gives a patient reading texts in random order, from a file chosen by age. ArticleStock::take
 * loads the file's texts through GetAllArticleContents, which prefers the copy in the persistent
 * folder to the packaged one, and hands them out one by one until none is left; then it loads
 * again.
 */
#include "device/articles.h"

#include <QFile>
#include <QRandomGenerator>
#include <nlohmann/json.hpp>

#include "core/gametool.h"
#include "core/logger.h"
#include "core/records/json.h"
#include "patients/playerunit.h"
#include "platform/clock.h"
#include "platform/folders.h"

// No value means that the file couldn't be opened or parsed, an empty list that it holds no
// articles. take treats both alike.
std::optional<QStringList> FileManager_Reading::ArticleParser::read(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) {
        bool isPackaged = path.startsWith(Folders::packaged());
        Logger::LogError(u"[ArticleParser] 文件未找到: "_s +
                         (isPackaged ? u"移动端读取失败: "_s : u"读取 PersistentDataPath 失败: "_s) +
                         file.errorString());
        return {};
    }
    QString text = QString::fromUtf8(file.readAll());
    if (text.isEmpty()) {
        Logger::LogWarning(u"[ArticleParser] 文件内容为空"_s);
        return QStringList();
    }

    QString problem = u"these are no articles"_s;
    auto json = parseJson(text.toUtf8(), &problem);
    // A discarded parse has no such field either; the first test leaves it to fromJson below, so
    // that it isn't logged as a missing field.
    if (!json.is_discarded() && (!json.contains("articles") || json["articles"].is_null())) {
        Logger::LogError(u"[ArticleParser] JSON 解析成功，但结构为空或不符合预期 (articles 字段缺失?)"_s);
        return QStringList();
    }
    ArticleRoot root;
    if (!fromJson(root, json)) {
        Logger::LogError(
            format(u"[ArticleParser] JSON 解析失败！可能是格式错误。\n错误信息: {0}\n文件内容预览: {1}...",
                   problem, text.left(100)));
        return {};
    }
    QStringList contents;
    for (const ArticleItem& article : root.articles) contents += article.content;
    Logger::Log(format(u"[ArticleParser] 成功解析 {0} 篇文章", contents.size()));
    return contents;
}

bool hasText(const std::optional<QStringList>& articles) {
    return articles &&
           std::ranges::any_of(*articles, [](QStringView text) { return !text.trimmed().isEmpty(); });
}

std::optional<QStringList> FileManager_Reading::ArticleParser::GetAllArticleContents(
    const QString& fileName) {
    QString place = u'/' + folderName + u'/' + fileName;
    // A persistent copy that is unreadable or has only blank texts gives way to the packaged file,
    // if there is one.
    if (!QFile::exists(Folders::persistent() + place)) return read(Folders::packaged() + place);
    auto downloaded = read(Folders::persistent() + place);
    return hasText(downloaded) || !QFile::exists(Folders::packaged() + place)
               ? downloaded
               : read(Folders::packaged() + place);
}

QString articleFileFor(int age) {
    // Each limit belongs to the younger group, except 7: ages 7 and 8 give grade_2_3, 9 to 11
    // grade_4_6.
    QString school = age < 7     ? u"grade_1"_s
                     : age <= 8  ? u"grade_2_3"_s
                     : age <= 11 ? u"grade_4_6"_s
                     : age <= 14 ? u"middle_school"_s
                                 : u"high_school"_s;
    return school + u"_template.json"_s;
}

std::optional<QString> ArticleStock::take(const PlayerUnit& player) {
    // The exchange stands first so that the new Pid is stored in either case; another patient
    // never gets the rest of the previous one's stock.
    if (std::exchange(m_pid, player.Pid) != player.Pid || m_articles.isEmpty()) {
        // Only the years count: someone born in 2015 is 7 through all of 2022.
        int age = Clock::now().date().year() - Tool::birthdayOf(player.Birthday).date().year();
        m_articles = FileManager_Reading::ArticleParser::GetAllArticleContents(articleFileFor(age))
                         .value_or(QStringList());
    }
    if (m_articles.isEmpty()) return {};
    // Taking the text out keeps it from coming again before the next load. The list can't be empty
    // here, as takeAt needs a valid index.
    return m_articles.takeAt(QRandomGenerator::global()->bounded(m_articles.size()));
}
