/*
 * Turns a record entered by hand into titled groups of labelled cells, ready to be drawn. The
 * patient and the two eyes are copied from the record field by field. A test is stored as one text
 * with its entries separated by ";", so its cells are first made without text from a table of node
 * names and then filled by position. The table, the test's entries and the stored text therefore
 * have to keep the same order.
 */
#include "records/manualform.h"

#include "core/logger.h"
#include "core/records/fields.h"
#include "patients/manualtests.h"
#include "records/patientlines.h"

// The names of a test's cells, in the order of the entries in its field.
static QStringList nodesOfTest(const QString& field) {
    // A field that isn't listed here gives one cell without a name, not none, since splitting an
    // empty string leaves one empty piece.
    static const QHash<QString, QString> nodes = {
        {u"hirschbeng"_s, u"tx_JMYGF_DSC tx_JMYGF_DCC tx_JMYGF_NSC tx_JMYGF_NCC"_s},
        {u"covertest"_s, u"tx_ZGSY_DACT tx_ZGSY_DUCT tx_ZGSY_NACT tx_ZGSY_NUCT"_s},
        {u"dlp"_s, u"tx_YJSPYXS_PACT tx_YJSPYXS_vonGraefe"_s},
        {u"nlp"_s, u"tx_JJSPYXS_PACT tx_JJSPYXS_vonGraefe"_s},
        {u"aca"_s, u"tx_ACA tx_Z100D tx_F100D"_s},
        {u"bcc"_s, u"tx_BBC"_s},
        {u"nrapra"_s, u"tx_NPA tx_PRA"_s},
        {u"amp"_s, u"tx_AMP_OD tx_AMP_OS tx_AMP_OU"_s},
        {u"senadjustment"_s, u"tx_TJLMD_OD tx_TJLMD_OS tx_TJLMD_OU"_s},
        {u"npc"_s, u"tx_NPC"_s},
        {u"rifr"_s,
         u"tx_YJRXFW_BL_1 tx_YJRXFW_BL_2 tx_YJRXFW_BL_3 tx_YJRXFW_BO_1 tx_YJRXFW_BO_2 tx_YJRXFW_BO_3"_s},
        {u"crfr"_s,
         u"tx_JJRXFW_BL_1 tx_JJRXFW_BL_2 tx_JJRXFW_BL_3 tx_JJRXFW_BO_1 tx_JJRXFW_BO_2 tx_JJRXFW_BO_3"_s},
        {u"worth4"_s, u"tx_WORTH_33CM tx_WORTH_1M tx_WORTH_2M tx_WORTH_3M tx_WORTH_4M tx_WORTH_5M"_s},
    };
    return nodes[field].split(u' ');
}

// A test of one entry is shown whole, with the ";" that ends it.
static void SetContentToText(const QString& content, QList<FormCell>& cells) {
    // Pieces beyond the last cell are ignored, so a closing ";" does no harm: "12;10;11;" gives
    // four pieces for the three cells of "amp". "12;10" gives two, and then none of the three is
    // filled.
    const QStringList pieces = cells.size() == 1 ? QStringList{content} : content.split(u';');
    // Blank content leaves the cells empty without a log entry.
    if (content.trimmed().isEmpty()) return;
    if (pieces.size() < cells.size())
        return Logger::LogError(
            format(u"SetContentToText Error.arr.Length <args.Length,args.Length:{0},content:{1}",
                   cells.size(), content));
    for (qsizetype i = 0; i < cells.size(); ++i) cells[i].text = pieces[i];
}

QList<FormGroup> manualForm(const Model_cmd_manualentryt_idsuc& record) {
    QList<FormGroup> form = {
        {u"基本信息"_s,
         {{u"tx_name"_s, u"姓名"_s, record.realname},
          {u"tx_sex"_s, u"性别"_s, record.sex},
          {u"tx_birthday"_s, u"出生日期"_s, birthdayText(record.birthday)},
          {u"tx_phone"_s, u"电话"_s, record.telphone}}},
        {u"右眼 OD"_s,
         {{u"tx_nude_right"_s, u"裸眼视力"_s, record.lrighteye},
          {u"tx_cav_right"_s, u"矫正视力"_s, record.jrighteye},
          {u"tx_Rds"_s, u"球镜 DS"_s, record.rds},
          {u"tx_Rdc"_s, u"柱镜 DC"_s, record.rdc},
          {u"tx_Rquguang"_s, u"轴位"_s, record.rquguang}}},
        {u"左眼 OS"_s,
         {{u"tx_nude_left"_s, u"裸眼视力"_s, record.llefteye},
          {u"tx_cav_left"_s, u"矫正视力"_s, record.jlefteye},
          {u"tx_Lds"_s, u"球镜 DS"_s, record.lds},
          {u"tx_Ldc"_s, u"柱镜 DC"_s, record.ldc},
          {u"tx_Lquguang"_s, u"轴位"_s, record.lquguang}}},
    };
    for (const ManualTest& test : manualTests()) {
        const QStringList nodes = nodesOfTest(test.field);
        QList<FormCell> cells;
        // A test needs at least as many entries as it has names in the table, because the names
        // set the count.
        for (qsizetype i = 0; i < nodes.size(); ++i) cells += {nodes[i], test.entries[i].label, {}};
        // The entries of "amp", for example, come from the record's field "amparg".
        SetContentToText(fieldText(record, QString(test.field + u"arg"_s)), cells);
        form += {test.title, cells};
    }
    return form;
}
