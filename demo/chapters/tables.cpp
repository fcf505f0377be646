// The config tables of a phone that has booted: from the package, from the local folder, and patched.

#include <fmt/format.h>

#include "config/lookups/creature_lookups.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/text_lookups.h"
#include "config/reload/reload_xml_manager.h"
#include "config/tables/xml_data_runtime_loader.h"
#include "config/tables/xml_manager.h"
#include "demo/chapters.h"
#include "demo/phone.h"
#include "engine/core/text/game_language_util.h"
#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "platform/files/folders.h"

namespace demo {
namespace {
// The three stand for three cases of the hot update: a row that is replaced, one that stays as it
// was, and one that is new. The Drake must not be read before PatchFromTheServer() has checked
// that it is unread.
constexpr int32_t Wolf = 1001, Drake = 1005, PackLeader = 1901;
constexpr int32_t Orange = 5;
constexpr int32_t WelcomeText = 100;

// The dictionary holds the rows read so far, while Count() of the table tells how many there are.
// The expected number must match exactly, so one lookup too many fails as well.
template <class Row> void TellCount(Tour& tour, const GameDataTable<Row>& table, size_t expected) {
  tour.Tell("  {}: {} of {} rows read", config::GetTable(Row::Table).name, table.GetDict().Count(),
            table.Count());
  Tour::Expect("no more rows read than were asked for", table.GetDict().Count() == expected);
}

std::string Describe(int32_t monsterId) {
  // Asking for a row reads it, so describing a monster for the first time adds to the counts that
  // TellCount() checks.
  const auto monster = XMLManager::monster().Require(monsterId);
  return fmt::format("{}, {}, is of level {} and hit within {} m", monsterId,
                     GameLanguageUtil::GetContent(monster->__monster_name), monster->__lv,
                     monster_helper::GetBeHitRadius(monsterId));
}

// The counts at the end follow from the lookups above them. A new lookup of another row in this
// function changes a number below.
void ReadFromThePackage(Tour& tour) {
  Tour::Expect("tables that come from the package", XMLDataRuntimeLoader::IsReleaseMode());
  tour.Tell("The package is open. Monster {}.", Describe(Wolf));
  tour.Tell("Colour {} is {}.", Orange, color_helper::GetColorString(Orange));
  const std::string welcome = GameLanguageUtil::GetContent(WelcomeText, "Ann");
  tour.Tell("Text {}, with its style: {}", WelcomeText, welcome);
  Tour::Expect("a style's tags", welcome.find("<color=") != welcome.npos);
  tour.Tell("Parameters: gravity {}, a mount runs {} m/s, the camera starts at {}.",
            global_params_helper::defaultGravity(), global_params_helper::map_mount_speed(),
            fmt::join(global_params_helper::CameraInitial(), ", "));

  // These ask again for rows that were read above, so the counts stay as they are.
  Tour::Expect("the sample's values", monster_helper::GetBeHitRadius(Wolf) == 0.6f &&
                                          color_helper::GetColorString(Orange) == "FF8000" &&
                                          global_params_helper::map_mount_speed() == 9);

  tour.Tell("Nothing else has left the package, but for one parameter that start-up needs:");
  TellCount(tour, XMLManager::monster(), 1);
  TellCount(tour, XMLManager::color(), 1);
  // Two texts: the wolf's name and the welcome.
  TellCount(tour, XMLManager::chinese(), 2);
  TellCount(tour, XMLManager::font_style(), 1);
  // The three parameters told above, and the one from start-up.
  TellCount(tour, XMLManager::global_params(), 4);
}

void ReloadFromTheLocalFolder(Tour& tour) {
  tour.Tell("A designer puts two files into the local folder: new font styles, and colours that break off.");
  // The assignment gives its value on to the local name, so both hold the same path. The slash at
  // its end is needed, as the file names are simply appended.
  const std::string looseFiles = SystemConfig::Instance().ResPath =
      platform::Folders::Instance().data + "/loose/";
  FileUtils::SaveText(looseFiles + "data/xml/font_style.xml",
                      "<styles><row><id_i>2</id_i><size_i>40</size_i></row></styles>");
  // The root element is never closed, so this is no complete XML, and the reload has to refuse the
  // file.
  FileUtils::SaveText(looseFiles + "data/xml/color.xml", "<colors><row><id_i>5</id_i>");

  ReloadXmlManager::GetInstance().ReloadFromLocal();
  tour.ExpectLine("color.xml is not loaded");
  const std::string welcome = GameLanguageUtil::GetContent(WelcomeText, "Ann");
  tour.Tell("Text {} now: {}", WelcomeText, welcome);
  Tour::Expect("the new style", welcome.find("<size=40>") != welcome.npos);
  tour.Tell("The table color still has its {} rows.", XMLManager::color().Count());
  // The broken file has a single row. More than one therefore means that the old table is still in
  // use.
  Tour::Expect("the old colours", XMLManager::color().Count() > 1);
}

// Gives the paths that the server was asked for.
std::vector<std::string> RunHotUpdate(Phone& phone) {
  ReloadXmlManager& manager = ReloadXmlManager::GetInstance();
  manager.CheckHotUpdate();
  std::vector<std::string> asked;
  phone.tour.StepUntil("the end of the hot update", [&] {
    // The requests are collected before the test for the end, so those of the last frame are not
    // lost.
    std::ranges::move(phone.TellRequests(), std::back_inserter(asked));
    return !manager.IsHotUpdating();
  });
  return asked;
}

void PatchFromTheServer(Phone& phone) {
  Tour& tour = phone.tour;
  // Held across the update on purpose: the old row must stay valid and unchanged for its holder
  // while the table gets a new one.
  const auto heldWolf = XMLManager::monster().Require(Wolf);
  tour.Tell("A hot update:");
  RunHotUpdate(phone);
  tour.ExpectLine("OverrideData by");

  const auto monsters = XMLManager::monster();
  // Contains() is asked of the dictionary and reads no row. It has to come before Describe(Drake),
  // which does.
  Tour::Expect("a row that is still unread", !monsters.GetDict().Contains(Drake));
  tour.Tell("Replaced: {}. Whoever held the old row still sees level {}.", Describe(Wolf), heldWolf->__lv);
  Tour::Expect("a replaced row", monsters[Wolf]->__lv != heldWolf->__lv);
  tour.Tell("New: {}.", Describe(PackLeader));
  tour.Tell("Untouched, and read from the package only now: {}.", Describe(Drake));

  tour.Tell("The same again:");
  // The comparison is with the whole vector, so a second run that fetches any patch again, or the
  // list twice, fails.
  Tour::Expect("only the list fetched",
               RunHotUpdate(phone) == std::vector<std::string>{"/hot/hot_update.txt"});
}
}  // namespace

void PlayTables(Tour& tour) {
  tour.ShowOnly({"OverrideData by"});
  Phone phone(tour);
  phone.Start();
  phone.Boot();
  // Drops the requests of the boot, so that the hot update tells only its own.
  phone.server.TakeRequests();

  ReadFromThePackage(tour);
  ReloadFromTheLocalFolder(tour);
  PatchFromTheServer(phone);
}
}  // namespace demo
