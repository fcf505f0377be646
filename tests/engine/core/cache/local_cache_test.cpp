/*
 * Runs the same tests on two text stores, the one opened by an id and the common one, through the
 * function pointers of StoreCase. They cover restarts, a write that is stopped halfway, damaged
 * files, entries that do not decode and the mode without files. A store has to be opened before it
 * takes entries. The last test looks at what only the store with an id has: a file for each id and
 * expiry times.
 */
#include "engine/core/cache/local_cache.h"

#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "support/file_walk.h"
#include "support/game_test.h"

namespace {
using namespace test;
using testing::IsEmpty, testing::StartsWith;
using Texts = std::vector<std::string>;

// Both stores keep the same promises. They differ in where they lie and in the form of an entry.
struct StoreCase {
  const char* name;
  const char* file;
  void (*open)();
  void (*write)(std::string_view id, const Texts& texts);
  std::optional<Texts> (*read)(std::string_view id);
  // What stands before the JSON of an entry: an expiry time and a bar in one store, nothing in the
  // other.
  const char* entryHead;
};

constexpr StoreCase Stores[] = {
    {"Own", "7.so", [] { LocalCacheHelper::Init("7"); },
     [](std::string_view id, const Texts& texts) { LocalCache::Write(id, texts, CacheLevel::Permanent); },
     &LocalCache::Read<Texts>, "-1|"},
    {"Common", "common.so", &LocalCacheHelper::InitCommonLocalCache, &LocalCacheHelper::WriteCommon<Texts>,
     &LocalCacheHelper::ReadCommon<Texts>, ""},
};

class LocalCacheStores : public GameTest, public testing::WithParamInterface<StoreCase> {
 protected:
  // Restarts before it opens the store, so that what is read next has to come from the file.
  void Reopen() {
    Restart();
    store.open();
  }
  std::string Path() const { return DataFolder() / "RuntimeResource/Config/cache" / store.file; }
  // A file that cannot be loaded gives none, which keeps it apart from an empty file.
  std::string FileText() const { return FileUtils::LoadFile(Path()).value_or("none"); }

  const StoreCase store = GetParam();
  // The fresh texts hold what could upset the format: the bar that ends the expiry time, a quote
  // mark, a backslash, a line break, characters outside ASCII and an empty text.
  const Texts old{"old"}, fresh{"a|b", "\"\\\n", "距离", ""};
};

TEST_P(LocalCacheStores, KeepsTextsAcrossARestartAndAStopWhileItWrites) {
  const auto prepare = [this] {
    store.open();
    store.write("zoom", old);
    store.write("other", old);
  };
  const auto act = [this] {
    store.open();
    store.write("zoom", fresh);
    EXPECT_EQ(store.read("zoom"), fresh);  // whatever became of the file
  };
  // The stop may come before or after the new text is in the file, so either version of zoom will
  // do. A mixture will not, and the entry that was not being written must be intact.
  const auto check = [this] {
    store.open();
    EXPECT_THAT(store.read("zoom"), testing::AnyOf(old, fresh));
    EXPECT_EQ(store.read("other"), old);
  };
  FileWalk{.prepare = prepare, .act = act, .check = check}.Run(*this);
  EXPECT_EQ(store.read("zoom"), fresh);
}

// Files that parse to an object of texts keep their exact content when they are opened, even an
// empty one. A cut text, a value that is a number and an array are each replaced by {} with one
// log line.
TEST_P(LocalCacheStores, OnlyAFileThatIsNoObjectOfTextsStartsAnew) {
  for (const char* sound : {"", "{}", R"({"a":""})"}) {
    FileUtils::SaveText(Path(), sound);
    Reopen();
    EXPECT_EQ(FileText(), sound);
  }
  EXPECT_THAT(TakeLog(), IsEmpty());
  for (const char* damaged : {R"({"a":"[]")", R"({"a":1})", "[]"}) {
    FileUtils::SaveText(Path(), damaged);
    Reopen();
    EXPECT_EQ(FileText(), "{}");
    EXPECT_THAT(TakeLog(), Lines("starts anew")) << damaged;
  }
}

// An entry is decoded only when it is read, so a bad one costs neither its neighbours nor the
// file. A missing id gives no value and no log line, while [] gives a list that is there but
// empty.
TEST_P(LocalCacheStores, AnEntryThatDoesNotDecodeLeavesTheFileAsItIs) {
  const std::string head = store.entryHead;
  const std::string text =
      R"({"cut":")" + head + R"([","number":")" + head + R"(5","good":")" + head + R"([]"})";
  FileUtils::SaveText(Path(), text);
  Reopen();
  TakeInfo();
  for (const char* id : {"cut", "number"}) {
    EXPECT_FALSE(store.read(id)) << id;
    EXPECT_THAT(TakeInfo(), Lines("LocalCacheHelper Read")) << id;
  }
  EXPECT_FALSE(store.read("missing"));
  EXPECT_THAT(TakeInfo(), IsEmpty());
  EXPECT_EQ(store.read("good"), Texts());
  EXPECT_EQ(FileText(), text);
}

TEST_P(LocalCacheStores, AFileThatCannotBeReadIsLeftAlone) {
  std::filesystem::create_directories(Path());  // unlike missing permissions, it stops root as well
  store.open();
  store.write("zoom", fresh);
  EXPECT_EQ(store.read("zoom"), fresh);
  EXPECT_TRUE(std::filesystem::is_directory(Path()));
  // Opening and writing together log a single line.
  EXPECT_EQ(TakeLog().size(), 1);
}

TEST_P(LocalCacheStores, InMemoryTouchesNoFile) {
  // The store has not been opened yet, so this entry is lost.
  store.write("zoom", fresh);
  EXPECT_FALSE(store.read("zoom")) << "before it is open";
  SystemConfig::Instance().IsRunInMemory = true;
  store.open();
  store.write("zoom", fresh);
  EXPECT_EQ(store.read("zoom"), fresh);
  EXPECT_EQ(FileText(), "none");
}

// The names become part of the test names, so they must be unique and made of letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(, LocalCacheStores, testing::ValuesIn(Stores),
                         [](const auto& info) { return info.param.name; });

using LocalCacheTest = GameTest;

TEST_F(LocalCacheTest, EachCharacterHasHisOwnFileWithExpiryTimes) {
  const auto fileOf = [this](const char* id) {
    return FileUtils::LoadFile((DataFolder() / "RuntimeResource/Config/cache" / id).string() + ".so");
  };
  // The time is in milliseconds and the entries hold seconds: 1700000000, to which Permanent adds
  // -1 and Day adds 86400. The level 7, which has no name here, adds nothing.
  Global::SetServerTimeStamp(1'700'000'000'999);
  LocalCacheHelper::Init("1");
  LocalCache::Write("scale", 1.5f, CacheLevel::Permanent);
  LocalCache::Write("name", std::string("\"Ann\""), CacheLevel::Day);
  LocalCacheHelper::Init("2");
  EXPECT_FALSE(LocalCache::Read<float>("scale"));
  LocalCache::Write("scale", 2, CacheLevel{7});

  LocalCacheHelper::Init("1");
  // The stored time lies one second before the clock, and the entry is still given.
  EXPECT_EQ(LocalCache::Read<float>("scale"), 1.5f);
  EXPECT_EQ(LocalCache::Read<std::string>("name"), "\"Ann\"");
  EXPECT_EQ(fileOf("1"), R"({"scale":"1699999999|1.5","name":"1700086400|\"\\\"Ann\\\"\""})");
  EXPECT_EQ(fileOf("2"), R"({"scale":"1700000000|2"})");
}
}  // namespace
