// An installed client is offered a newer program, once by its own server and once through the host.

#include <string>
#include <vector>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "platform/host/host_recorder.h"

namespace demo {
namespace {
using namespace platform;

// Takes an installed client through two ways of getting a newer program. Download has the server
// break the transfer twice, then lets it finish and checks that it was resumed and handed to the
// installer. AskTheHost starts the same phone with another cfg, in which the update is left to the
// host, and answers the client's call from a recorder. The shared Phone carries its disk and its
// server through both.
constexpr std::string_view Program = "/program/vorn-1.4.0.apk";
constexpr size_t BytesBeforeTheBreak = 40'000;

// Starts the client while its cfg offers the program.
void StartWithOffer(Phone& phone, std::string_view switches) {
  phone.ServeCfg("program.xml", switches, "1.3.0.xml");
  phone.Start();
}

void WaitForTheBreak(Phone& phone) {
  phone.WaitForDialog();
  phone.tour.ExpectLine("[Fail],reason:Error getting response stream");
}

// What the server was asked for, "bytes=400-".
std::string TakeAskedRange(Phone& phone) {
  // If several requests for the program carry a Range, the last one counts. Requests without that
  // header are passed over, and if none has it the result is empty.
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
  // The fault stays in place for both attempts and is lifted only before the second Confirm.
  phone.server.SetFault(Program, {.cutAfter = BytesBeforeTheBreak});
  StartWithOffer(phone, "");
  WaitForTheBreak(phone);
  tour.TakePicture("broken_line");
  tour.Tell("The line broke off. Those files are copied, but of the program nothing is there.");
  Tour::Expect("an exported file", Files::Exists(Phone::InRuntimeFolder("Resources/signs$gate.txt.u")));
  phone.Confirm();

  WaitForTheBreak(phone);
  // Measured while the dialog still waits, before Confirm lets the download go on. A missing file
  // counts as 0.
  const uint64_t stored = Files::Size(Phone::InRuntimeFolder("vorn-1.4.0.apk")).value_or(0);
  tour.Tell("It broke off again, but now {} bytes stay. The line is back.", stored);
  phone.server.ClearFault(Program);
  phone.Confirm();
  phone.WatchUntil("a client that quits", [] { return Application::Asked().quit; });

  const std::string range = TakeAskedRange(phone);
  tour.Tell("The server was asked for {}", range);
  // The first byte asked for must be the one after those stored: with 40000 bytes on the disk the
  // header has to be bytes=40000-.
  Tour::Expect("a download that is resumed", range == fmt::format("bytes={}-", stored));
  for (const std::string& url : Application::Asked().openedUrls) tour.Tell("The installer gets {}", url);
  // Compares the whole list, so a second opening of the package would fail here as well.
  Tour::Expect("the whole package at the installer",
               Application::Asked().openedUrls == std::vector{Phone::InRuntimeFolder("vorn-1.4.0.apk")});
}

void AskTheHost(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("The next start leaves the update to the host, which finds nothing new.");
  StartWithOffer(phone, "<IsUsePlatformUpdate>1</IsUsePlatformUpdate>");
  // The answer is set up before Boot, during which the client makes this call. The message to the
  // client is sent from inside the call, before its empty value is returned.
  HostRecorder::Instance().AnswerWith(HostRecorder::Activity, "updateVersion", [&](const HostCall& call) {
    tour.Tell("The host is called: {}", call.ToString());
    Host::SendMessage("Driver", "OnNotNewVersion", "1.3.0 is the newest");
    return HostValue();
  });
  phone.Boot();
  tour.ExpectLine("[OnNotNewVersion]");
  tour.Tell("The client has gone on to the game.");
}
}  // namespace

void PlayProgram(Tour& tour) {
  tour.ShowOnly({"[OnNot"});
  Phone phone(tour);
  phone.tellsBar = true;
  Download(phone);
  AskTheHost(phone);
}
}  // namespace demo
