// An installed client is offered a newer program, once by its own server and once through the host.

#include <string>
#include <vector>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "foundation/text/text_utils.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/host/host_recorder.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view Program = "/program/vorn-1.4.0.apk";
constexpr size_t BytesBeforeTheBreak = 40'000;

std::string InRuntimeFolder(std::string_view name) {
  return fmt::format("{}/RuntimeResource/{}", Folders::Instance().data, name);
}

// Starts the client while its cfg offers the program.
void StartWithOffer(Phone& phone, std::string_view switches) {
  const std::string cfg = Files::Read(phone.tour.ContentFolder() + "/server/cfg/program.xml").value();
  phone.server.Put("/cfg/1.3.0.xml",
                   foundation::ReplaceAll(cfg, "</cfg>", fmt::format("{}</cfg>", switches)));
  phone.Start();
}

void TryAgainAfterABreak(Phone& phone) {
  phone.WaitForDialog();
  phone.tour.ExpectLine("[Fail],reason:Error getting response stream");
  phone.Confirm();
}

// What the server was asked for, "bytes=400-".
std::string TakeAskedRange(Phone& phone) {
  std::string range;
  for (const standin::RecordedRequest& request : phone.server.TakeRequests()) {
    const auto header = request.headers.find("Range");
    if (request.path == Program && header != request.headers.end()) range = header->second;
  }
  return range;
}

void Download(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("The server offers a newer program, which comes without the files that this one ships.");
  phone.server.SetFault(Program, {.cutAfter = BytesBeforeTheBreak});
  StartWithOffer(phone, "");
  TryAgainAfterABreak(phone);
  Tour::Expect("an exported file", Files::Exists(InRuntimeFolder("Resources/signs/gate.u")));
  tour.Tell("The old files are exported. The first download left nothing, but from now on each piece stays.");

  TryAgainAfterABreak(phone);
  const uint64_t stored = Files::Size(InRuntimeFolder("vorn-1.4.0.apk")).value_or(0);
  tour.Tell("{} bytes are there, and the line is back.", stored);
  phone.server.ClearFault(Program);
  tour.StepUntil("a client that quits", [] { return Application::Asked().quit; });

  const std::string range = TakeAskedRange(phone);
  tour.Tell("The server was asked for {}", range);
  Tour::Expect("a download that is resumed", range == fmt::format("bytes={}-", stored));
  for (const std::string& url : Application::Asked().openedUrls) tour.Tell("The installer gets {}", url);
  Tour::Expect("the whole package at the installer",
               Application::Asked().openedUrls == std::vector{InRuntimeFolder("vorn-1.4.0.apk")});
}

void AskTheHost(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("The next start leaves the update to the host, which finds nothing new.");
  StartWithOffer(phone, "<IsUsePlatformUpdate>1</IsUsePlatformUpdate>");
  HostRecorder::Instance().AnswerWith(HostRecorder::Activity, "updateVersion", [](const HostCall&) {
    Host::SendMessage("Driver", "OnNotNewVersion", "1.3.0 is the newest");
    return HostValue();
  });
  phone.Boot();
  for (const HostCall& call : HostRecorder::Instance().TakeCalls())
    tour.Tell("The host was called: {}", call.ToString());
  tour.ExpectLine("[OnNotNewVersion]");
  tour.Tell("The client has gone on to the game.");
}
}  // namespace

void PlayProgram(Tour& tour) {
  tour.ShowOnly({"[自更新", "[断点续传] 文件", "[Android] ", "[OnNot"});
  Phone phone(tour);
  Download(phone);
  AskTheHost(phone);
}
}  // namespace demo
