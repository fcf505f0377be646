/*
 * Answers look-ups by integer id from one table that the whole process shares. The static methods
 * for reading, loading and updating pass straight on to it, and its base `TextTable` does the
 * work; what is added here is the table's setup.
 */
#include "foundation/text/a10001.h"

#include "foundation/log/driver_logger.h"
#include "foundation/text/resource_text.h"
#include "foundation/text/text_table.h"
#include "platform/files/folders.h"

namespace {
struct Table : foundation::TextTable<int32_t> {
  Table()
      : TextTable({.name = "a10001",
                   .builtIn = "a10001",
                   .path = platform::Folders::Instance().data + "/RuntimeResource/Config/a10001.xml",
                   .logsFailedCallbacks = true}) {}
};

// The first call makes the table and fixes its path, so the data folder must be set before then.
Table& TheTable() { return platform::Singleton<Table>(); }
}  // namespace

const std::string& a10001::GetString(int32_t id) { return TheTable().GetString(id); }

void a10001::LoadLocal() { TheTable().LoadLocal(); }

void a10001::SetData(std::string_view xml) { TheTable().SetData(xml); }

void a10001::CheckUpdate(std::string_view url, std::string_view md5, platform::Action<> callback) {
  TheTable().CheckUpdate(url, md5, std::move(callback));
}

const std::string& a10001::GetOutPutPath() { return TheTable().GetPath(); }

std::string a10001::LoadStringFromResource(std::string_view name) {
  return foundation::LoadStringFromResource<DriverLogger>(name);
}
