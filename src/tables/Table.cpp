#include "tables/Table.h"

#include "core/ZLog.h"
#include "data/CDlcUtility.h"

namespace ZLog = ZCore::ZLog;

namespace {

std::optional<engine::ParseError> ReadRow(const engine::Json& row, const TableFile::RowReader& read) {
    if (!engine::IsObject(row)) return engine::ParseError{"not an object"};
    return read(row);
}

}  // namespace

engine::SharedJson TableFile::Fetch() const {
    const std::string path = std::string("Configs/Database/") + mName;
    const std::optional<std::string> text = CDlcUtility::GetConfig(path);
    if (!text) {
        ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] {0}(): Could not find file {1}.", mLoader, path);
        return nullptr;
    }
    std::string why;
    if (engine::SharedJson json = engine::ParseShared(*text, &why, engine::JsonComments::Allow)) return json;
    ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] {0}(): {1} is broken: {2}", mLoader, path, why);
    return engine::ParseShared("[]");
}

void TableFile::ReadRows(const engine::Json& list, const RowReader& read) const {
    if (!engine::IsList(list)) return ReportBadRow("1", {"the table is not a list"});
    int number = 0;
    for (const engine::Json& row : engine::Items(list)) {
        ++number;
        if (const auto error = ReadRow(row, read)) ReportBadRow(engine::ToText(number), *error);
    }
}

void TableFile::ReadFirstRow(const engine::Json& list, const RowReader& read) const {
    const auto rows = engine::Items(list);
    const auto error = rows.empty() ? engine::ParseError{"is missing"} : ReadRow(rows.front(), read);
    if (error) ReportBadRow("1", *error);
}

void TableFile::ReportBadRow(std::string_view row, const engine::ParseError& error) const {
    ZLog::Log(ZLog::LOG_EXCEPTION, "[CDataManager] {0}, row {1}: {2}", mName, row, error.text);
}
