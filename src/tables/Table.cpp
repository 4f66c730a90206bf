/*
 * Loads the database tables: Fetch gets the text and parses it, then ReadRows or ReadFirstRow
 * passes objects to a callback that fills the records. Faults are logged under the table's name
 * and are not thrown to the caller of Report.
 */
#include "tables/Table.h"

#include "core/ZLog.h"
#include "data/CDlcUtility.h"
#include "model/Reading.h"

namespace ZLog = ZCore::ZLog;

namespace {

// What a row is looked up by comes first: "_ID", "_Level" or "CharacterID".
void ReportTwins(const TableFile& file, const engine::Json& list) {
    std::set<std::string> known;
    for (const engine::Json& row : engine::Items(list)) {
        const auto members = engine::Members(row);
        if (members.empty()) continue;
        const auto& [key, value] = *members.begin();
        const bool isName = key.starts_with('_') || key.ends_with("ID");
        // Twins are reported but stay in the list. Three rows with the same ID give two reports,
        // as the insertion fails for the second and the third.
        if (isName && !known.insert(engine::Text(value)).second)
            file.Report(engine::Format("{0} {1} stands twice", key, engine::Text(value)));
    }
}

}  // namespace

engine::SharedJson TableFile::Fetch() const {
    if (!mLoader) return nullptr;
    const std::string path = std::string("Configs/Database/") + mName;
    const std::optional<std::string> text = CDlcUtility::GetConfig(path);
    if (!text) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] {0}(): Could not find file {1}.", mLoader, path);
        return nullptr;
    }
    std::string why;
    if (engine::SharedJson json = engine::ParseShared(*text, &why, engine::JsonComments::Allow)) {
        ReportTwins(*this, *json);
        return json;
    }
    Report(why);
    // With an empty list, and not null, Table::Load goes on to Fill, which marks the table as
    // loaded. Null would make every use read and report the broken file again.
    return engine::ParseShared("[]");
}

void TableFile::ReadRows(const engine::Json& list, const RowReader& read) const {
    if (!engine::IsList(list)) Report("not a list");
    const auto errors = Reading::EachRow(list, [&](const engine::Json& row) { Reading::Check(read(row)); });
    for (const engine::ParseError& error : errors) Report(error.text);
}

void TableFile::ReadFirstRow(const engine::Json& list, const RowReader& read) const {
    const auto rows = engine::Items(list);
    // Rows after the first are ignored without a report.
    if (rows.empty() || !engine::IsObject(rows.front())) return Report("not a list of one object");
    if (const auto error = read(rows.front())) Report(error->text);
}

void TableFile::Report(std::string_view fault) const {
    ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] {0}: {1}", mName, fault);
}
