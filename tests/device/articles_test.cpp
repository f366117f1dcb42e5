/*
 * Checks which article file an age leads to, and that a downloaded file takes the place of the
 * packaged one of the same name when it has text. Downloads are written below
 * Folders::persistent(), where the parser finds them, and the log tells how a parse went. The
 * packaged articles are read before the first download, because later reads of that name may give
 * the download.
 */
#include "device/articles.h"

#include <QDir>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

using Parser = FileManager_Reading::ArticleParser;

void download(const QString& name, const QByteArray& content) {
    // mkdir returns false when the folder exists, which is normal from the second call on, so its
    // result isn't checked.
    QDir(Folders::persistent()).mkdir(FileManager_Reading::folderName);
    ASSERT_TRUE(
        writeWhole(Folders::persistent() + u'/' + FileManager_Reading::folderName + u'/' + name, content));
}

TEST(Articles, AreThereForEveryAge) {
    for (auto [age, school] : {std::pair{0, "grade_1"},
                               {6, "grade_1"},
                               {7, "grade_2_3"},
                               {8, "grade_2_3"},
                               {9, "grade_4_6"},
                               {11, "grade_4_6"},
                               {12, "middle_school"},
                               {14, "middle_school"},
                               {15, "high_school"}}) {
        EXPECT_EQ(articleFileFor(age), format(u"{0}_template.json", school));
        EXPECT_GE(Parser::GetAllArticleContents(articleFileFor(age)).value().size(), 20);
    }
}

TEST(Articles, OfADownloadedFileComeFirstWhenItHasAny) {
    const QString packaged = articleFileFor(6), other = u"other.json"_s;
    const auto original = Parser::GetAllArticleContents(packaged);
    EXPECT_FALSE(Parser::GetAllArticleContents(other));
    const struct {
        // An empty QStringList stands for a file that is empty or lists no articles, whereas {} is
        // an empty optional: the JSON couldn't be used.
        QByteArray file;
        std::optional<QStringList> articles;
        QString log;
    } cases[] = {
        {"\xEF\xBB\xBF{\"articles\":[{\"title\":1},{\"content\":\"乙\"}]}",
         {{{}, u"乙"_s}},
         u"成功解析 2 篇文章"_s},
        {R"({"articles":[]})", QStringList(), u"成功解析 0 篇文章"_s},
        {"{}", QStringList(), u"(articles 字段缺失?)"_s},
        {"", QStringList(), u"文件内容为空"_s},
        {R"({"article)", {}, uR"(文件内容预览: {"article...)"_s},
        {R"({"articles":7})", {}, u"JSON 解析失败"_s},
        {R"({"a":)" + QByteArray(200'000, '[') + QByteArray(200'000, ']') + R"(,"articles":[]})",
         {},
         u"nested too deeply"_s},
        {R"({"articles":[{"content":" \n"}]})", QStringList(u" \n"_s), u"成功解析 1 篇文章"_s},
    };
    for (const auto& [file, articles, log] : cases) {
        SCOPED_TRACE(file.left(60).toStdString());
        download(other, file);
        download(packaged, file);
        // Drops the lines of earlier reads, so that the one match below comes from reading other.
        takeLog();
        EXPECT_EQ(Parser::GetAllArticleContents(other), articles);
        EXPECT_EQ(takeLog().filter(log).size(), 1);
        // Blank articles don't displace the packaged ones: the content of a space and a line break
        // counts as one article in other, yet packaged still gives original.
        EXPECT_EQ(Parser::GetAllArticleContents(packaged),
                  articles && articles->contains(u"乙"_s) ? articles : original);
    }
}

}  // namespace
