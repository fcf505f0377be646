// What the operator hears of a phone: the events of its start, yesterday's log and the errors of its scripts.

#include "demo/chapters.h"
#include "demo/phone.h"
#include "foundation/text/text_utils.h"
#include "foundation/upload/full_log_uploader.h"
#include "foundation/upload/log_uploader.h"
#include "lua/driver/lua_driver.h"
#include "platform/core/clock.h"
#include "platform/host/host.h"
#include "standin/http/upload_endpoints.h"

namespace demo {
namespace {
using namespace platform;

// The targets include ann, the account that HearOfYesterday() sets before it asks for the upload.
constexpr std::string_view Addresses = R"(
  <NeedUploadLog>1</NeedUploadLog>
  <UploadLogUrl>${address}/uploadlog/common.php</UploadLogUrl>
  <UploadYunYingLogUrl>${address}/events/</UploadYunYingLogUrl>
  <FullLogUploadUrl>${address}/fulllog</FullLogUploadUrl>
  <FullLogUploadTargets>ann,bob</FullLogUploadTargets>)";

// Asks once per step and keeps what it got, since a second call could find the endpoint already
// emptied. The result is never empty, so callers may use front() without a test. The type that is
// taken needs a default constructor and empty().
template <class Take> auto WaitFor(Tour& tour, std::string_view what, const Take& take) {
  decltype(take()) arrived;
  tour.StepUntil(what, [&] {
    arrived = take();
    return !arrived.empty();
  });
  return arrived;
}

// The clock goes back between the start and the boot, so what the boot logs falls on the day
// before. The offset from UTC is passed on as it was.
void PlayYesterday(Phone& phone) {
  phone.tour.Tell("The phone starts a day early, and writes its log.");
  phone.Start();
  WallClock::Set(WallClock::UtcNow() - std::chrono::days(1), WallClock::UtcOffset());
  phone.Boot();
}

void HearOfTheStart(Tour& tour, standin::UploadEndpoints& endpoints) {
  const auto events = WaitFor(tour, "the event of the start", [&] { return endpoints.TakeEvents(); });
  tour.Tell("The operator hears of the start:");
  for (const auto& [key, value] : events.front().fields) tour.Tell("  {} = {}", key, value);
}

void HearOfAnError(Tour& tour, standin::UploadEndpoints& endpoints) {
  tour.Tell("The client is paused, and the script that hears of it has a fault.");
  tour.Allow("attempt to index");
  // Defining the function raises nothing. Only when the pause calls it does Lua index the global
  // bag, which is nil. The error must be allowed before that, or the tour would not expect it.
  LuaDriver::Instance()->DoString("function CSCALL_ON_APPLICATION_PAUSE() return bag.size end");
  LogUploader::GetInstance().Account = "ann";
  Host::Pause();

  const auto errors = WaitFor(tour, "the error", [&] { return endpoints.TakeErrors(); });
  const standin::ReportedError& error = errors.front();
  Tour::Expect("the script's error", error.bug.find("attempt to index global 'bag'") != error.bug.npos);
  tour.Tell("The operator gets a signed report of {}, {}:", error.bundleName, error.playerInfo);
  // Keeps the text before the first stack line. If there is no stack, find() gives npos, and
  // substr() then takes everything. The name is needed, too: the lines of the loop below are views
  // into this string.
  const std::string withoutStack = error.bug.substr(0, error.bug.find("\n  at "));
  for (const std::string_view line : foundation::Split(withoutStack, '\n')) tour.Tell("  {}", line);
}

void HearOfYesterday(Tour& tour, standin::UploadEndpoints& endpoints) {
  tour.Tell("The cfg asks for the logs of ann, who has logged in.");
  FullLogUploader::GetInstance().Account = "ann";
  // The account has to be set first, as the upload is meant for certain accounts only.
  FullLogUploader::GetInstance().CheckUpload();
  // The returned collection lives until the loop ends, so the names, texts and the views split
  // from them stay valid inside it.
  for (const auto& [name, text] : WaitFor(tour, "a log", [&] { return endpoints.TakeLogs(); })) {
    const std::vector<std::string_view> lines = foundation::Split(text, '\n');
    tour.Tell("The operator has {}, with {} lines. It begins:", name, lines.size());
    tour.Tell("  {}", lines.front());
  }
}
}  // namespace

// Yesterday comes first, for its log is what the last part receives. The cfg is served before the
// second start, and the endpoints are set up before the boot, so that the event of the start finds
// them there.
void PlayUploads(Tour& tour) {
  tour.ShowOnly({"upload log:", "upload file:"});
  Phone phone(tour);
  PlayYesterday(phone);

  tour.Tell("Today it starts again, and its cfg names the operator's addresses.");
  phone.ServeCfg("common.xml", Addresses);
  phone.Start();
  standin::UploadEndpoints endpoints(phone.server);
  phone.Boot();
  HearOfTheStart(tour, endpoints);
  HearOfAnError(tour, endpoints);
  HearOfYesterday(tour, endpoints);
}
}  // namespace demo
