// On a phone with the platform's SDK a player logs in, sees the portraits of her friends and gets a new one
// herself. She says something and hears it again, buys coins and shares a link. The run tells what the
// phone's host is asked for meanwhile. The scripts are those of sdk.lua and friends.lua.

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/open_panel.h"
#include "demo/sample.h"
#include "foundation/text/text_utils.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/host/host_recorder.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene.h"
#include "platform/ui/image.h"
#include "standin/host/sdk_host.h"
#include "standin/http/media_endpoints.h"

namespace demo {
namespace {
using namespace platform;
using standin::MediaEndpoints;

constexpr const char* FriendsPath = "Window/Plate_Friends/View/List";
constexpr const char* OwnPhoto = "Window/Photo";

// Raises if the picture can't be read, so a missing sample shows up at once and not as an odd
// portrait later.
std::string GetPhoto(const Tour& tour, std::string_view person) {
  return Files::Read(fmt::format("{}/server/photos/{}.png", tour.ContentFolder(), person)).value();
}

// ---- What the phone's host does with photos and voices ----

constexpr std::string_view Recording = "the sound of her words";
constexpr const char* SpokenWords = "We meet at the well.";

// Asks for the data folder at each call, so that it follows the folders of the running phone.
std::string VoiceFolder() { return Folders::Instance().data + "/EngineVoice/"; }

void AnswerCall(std::string_view method, HostRecorder::Script script) {
  HostRecorder::Instance().AnswerWith(HostRecorder::Activity, method, std::move(script));
}

// Raises if the call has too few arguments or if this one is no text.
std::string TextOf(const HostCall& call, size_t index) {
  return std::get<std::string>(call.arguments.at(index));
}

void PickPhotos(const Tour& tour) {
  // The picture is read once, here, and the answer keeps its own copy, because it runs long after
  // this function has returned.
  AnswerCall("TakePhoto", [photo = GetPhoto(tour, "ann")](const HostCall& call) {
    // Arguments 1 and 2 are joined as they stand, without a separator. The file is written before
    // the message goes out, so whoever hears that the photo is finished can already read it.
    Files::Write(TextOf(call, 1) + TextOf(call, 2), photo);
    Host::SendMessage("Driver", "OnTakePhotoFinished", "1,@,saved,@,1");
    return HostValue();
  });
}

void RecordVoices() {
  // Sends to the object "Plate_Message", with or without a text. The answers below copy this
  // lambda, since they outlive the function.
  const auto tell = [](std::string method, std::optional<std::string> text = std::nullopt) {
    Host::SendMessage("Plate_Message", std::move(method), std::move(text));
  };
  AnswerCall("StartToRecordVoice", [tell](const HostCall&) {
    tell("StartTalk");
    return HostValue();
  });
  AnswerCall("StopRecordVoice", [tell](const HostCall&) {
    // The file with the sound exists before any message speaks of it. The words come first, and
    // then the end of the talk with the file's name and a length of 3.
    Files::MakeFolders(VoiceFolder());
    Files::Write(VoiceFolder() + "talk.amr", Recording);
    tell("VoiceMessage", SpokenWords);
    tell("EndTalk", "talk.amr<vtime=3>");
    return HostValue();
  });
}

void InstallHost(const Tour& tour) {
  standin::SdkHost::Install();
  PickPhotos(tour);
  RecordVoices();
}

// Tells in each frame what the host was asked, those calls included that failed.
class HostWatch final : public Object {
 public:
  // Takes part in the rendering step from now on, so it has to be made before the calls that are
  // expected of it.
  explicit HostWatch(Tour& tour) : tour(tour) {
    Frame::At(FrameStep::Rendering).Add<&HostWatch::TellCalls>(this);
  }
  void Expect(std::string_view call) const { Tour::Expect(call, told.contains(call)); }

 private:
  void TellCalls() {
    // Taking the calls empties the recorder, so what was asked earlier is known only from the set
    // below.
    for (const HostCall& call : HostRecorder::Instance().TakeCalls()) {
      const std::string& changing = Folders::Instance().data;
      // The data folder differs from one machine to the next. With "~" in its place the told text
      // stays the same.
      const std::string text = foundation::ReplaceAll(call.ToString(), changing, "~");
      tour.Tell("  The host is asked: {}", text);
      told.insert(text);
    }
  }

  Tour& tour;
  // A transparent comparison lets Expect look up a string_view without building a string. A call
  // that is repeated is kept once.
  std::set<std::string, std::less<>> told;
};

void WaitForLine(Tour& tour, std::string_view words) {
  // HasLine only looks, so it can be asked in each frame. ExpectLine then takes the line, and a
  // later wait for the same words needs a new one.
  tour.StepUntil(words, [&] { return tour.HasLine(words); });
  tour.ExpectLine(words);
}

// Raises unless just one line has these words.
void ExpectOneLine(Tour& tour, std::string_view words) {
  // The first line is taken here, so whatever HasLine still finds afterwards is a second one.
  tour.ExpectLine(words);
  Tour::Expect(fmt::format("no second line with {}", words), !tour.HasLine(words));
}

// ---- What the player does ----

void LogInBySdk(Phone& phone, Game& game) {
  phone.Boot();
  game.WatchForPlayer("PlayerAccount");
  const std::string login = fmt::format("login(\"{}\")", standin::SdkHost::Uid);
  // Exactly one login may have reached the servers, and with the id that the SDK gave out, not one
  // from a login screen.
  Tour::Expect("the SDK's account at the servers", std::ranges::count(game.read, login) == 1);
  game.WatchForOthers({"Avatar", "Avatar"});
  game.tour.Step(40);
}

void CallFriends(std::string_view call) { RunScript(fmt::format("require('friends').{}", call)); }

void AddOddFriends(Tour& tour, MediaEndpoints& media) {
  tour.Tell("Two of her friends are odd: Dora has sent a photo that is none, and Finn's id is a path.");
  // Dora's photo exists on the server and can be fetched, but its bytes are plain text. So the
  // failure comes when it is read as a picture, not when it is asked for.
  media.KeepPhoto("1-dora", "this is no picture");
  RunScript(R"(
    local friends = require("people").friends
    friends[#friends + 1] = {id = "1-dora", name = "Dora", icon = 102, line = "Do I look good?"}
    friends[#friends + 1] = {id = "../../first_pkg", name = "Finn", icon = 101, line = "Hello, who is there?"}
  )");
}

std::string_view OpenFriends(Tour& tour) {
  CallFriends("Open()");
  tour.StepUntil("the friends", [] { return bool(Scenes::Find("Panel_Friends(Clone)")); });
  // The odd ones are waited for too: a bad photo must not keep a friend from being shown.
  for (const char* name : {"Ann", "Ben", "Cora", "Dora", "Finn"})
    WaitForLine(tour, fmt::format("that {} is shown", name));
  ExpectOneLine(tour, "1-dora is no picture");
  ExpectOneLine(tour, "\"../../first_pkg\" is no plain file name");
  tour.Step(10);  // the icons' atlas
  // The object in the scene is called "Panel_Friends(Clone)", but the panel is addressed by its
  // name without that ending.
  return "Panel_Friends";
}

bool ShowsPhoto(const SceneObject& portrait) { return portrait.Require<Image>().IsRunning(); }
bool ShowsIcon(const SceneObject& portrait) {
  return std::ranges::any_of(portrait.GetChildren(), &SceneObject::IsActive, &Ref<SceneObject>::Get);
}

void SeeFriends(const OpenPanel& panel) {
  for (const auto& [name, hasPhoto] :
       {std::pair("Ben", true), {"Cora", false}, {"Dora", false}, {"Finn", false}}) {
    const Ref<SceneObject> portrait = panel.Entry(FriendsPath, name).FindChild("Container_content/Photo");
    // Exactly one of the two may be seen. For Cora hasPhoto is false, so the photo must be off and
    // the icon on; for Ben it is the other way round.
    Tour::Expect(name, ShowsPhoto(*portrait) == hasPhoto && ShowsIcon(*portrait) != hasPhoto);
  }
  panel.tour.Tell("One sees a photo of Ben, and icons for the others.");
  panel.tour.TakePicture("friends");
}

void Tap(OpenPanel& panel, std::string_view button, std::string_view line) {
  panel.Tap(button);
  WaitForLine(panel.tour, line);
}

void TakePhoto(OpenPanel& panel) {
  panel.tour.Tell("Ann picks a photo of herself.");
  Tap(panel, "Window/Button_Photo", "that Ann is shown");
  Tour::Expect("her photo", ShowsPhoto(panel.Part(OwnPhoto)));
  panel.tour.TakePicture("photo");
}

void SeeApprovedPhoto(OpenPanel& panel, MediaEndpoints& media) {
  panel.tour.Tell("The server approves it, so the client fetches what others see.");
  media.Review("1-ann", MediaEndpoints::Verdict::Approved);
  // The panel asks for portraits when it opens, so closing and opening it brings the approved
  // photo.
  CallFriends("Close()");
  CallFriends("Open()");
  WaitForLine(panel.tour, "that Ann is shown");
  // Compares the stored file byte for byte with the picture that the host handed over in
  // TakePhoto, so it covers the whole way to the server and back.
  Tour::Expect("the photo that she has picked",
               Files::Read(Phone::InRuntimeFolder("Photo/1-ann.png")) == GetPhoto(panel.tour, "ann"));
}

void Hold(OpenPanel& panel, std::string_view button, std::string_view line) {
  panel.hand.Press(OpenPanel::Finger, panel.PixelOf(panel.Part(button)));
  // The button records as long as it is held, so a mere tap would not do: the press lasts 20
  // frames, and lifting the finger ends the talk.
  panel.tour.Step(20);
  panel.hand.Lift(OpenPanel::Finger);
  WaitForLine(panel.tour, line);
}

void Talk(OpenPanel& panel) {
  panel.tour.Tell("She wants to say something. The phone asks whether it may listen.");
  // The first hold only gets the permission. The second one records, and the line then carries
  // "v1", the server's name for the sound, where the host had said "talk.amr".
  Hold(panel, "Window/Button_Talk", "The phone may listen now.");
  Hold(panel, "Window/Button_Talk", "We meet at the well.<vmsg=v1><vtime=3>");
  panel.tour.TakePicture("message");

  panel.tour.Tell("She listens to it, so it comes back from the server.");
  Tap(panel, "Window/Plate_Message/Button_Listen", "GotyePlayVoiceMessage = /v1.amr");
  // The sound that was recorded as talk.amr must come back unchanged under its new name.
  Tour::Expect("what she has said", Files::Read(VoiceFolder() + "v1.amr") == Recording);
}

void PayAndShare(OpenPanel& panel) {
  panel.tour.Tell("She buys coins, and shares a link.");
  Tap(panel, "Window/Button_Buy", "The order stands");
  Tap(panel, "Window/Button_Share", "The link is shared.");
}

// Each entry must equal the whole text of a call, as HostWatch keeps it; their order is not
// checked. The charge is one entry in two literals, which the compiler joins, so a comma between
// them would make two entries of it.
constexpr const char* ExpectedCalls[] = {
    R"(activity.logLoginFinish("u-70031"))",
    R"(activity.PlayMusic("/v1.amr"))",
    R"(activity.charge("524289-coins-300", "524289", "Ann", "12", "0", "1", "The camp", "6", )"
    R"("300", "Coins", "coins", "coins-300", "A purse of coins", "1", "", "", "0", ""))",
    R"(activity.shareLink("The Camp at Dusk", "Come to the fire!", "https://camp.example/1-ann"))",
};

// Either costs one line, and the game goes on.
void FailTwice(OpenPanel& panel, standin::HttpServer& server) {
  panel.tour.Tell("The server of voices is down, so her words go without their sound.");
  // The fault is not taken back, and neither is the missing method below, so this has to be the
  // last thing that happens on this phone.
  server.SetFault("/voice", {.status = 503});
  // The words arrive alone, without the <vmsg> and <vtime> marks that they have when the sound is
  // stored.
  Hold(panel, "Window/Button_Talk", "OnConvertVoiceMessage(We meet at the well.)");
  ExpectOneLine(panel.tour, "(503)");

  panel.tour.Tell("This phone can't share links.");
  HostRecorder::Instance().MarkMissing(HostRecorder::Activity, "shareLink");
  Tap(panel, "Window/Button_Share", "the host has no method activity.shareLink");
}
}  // namespace

void PlayServices(Tour& tour) {
  tour.ShowOnly({"[AndroidSdk] Login Platform"});
  Phone phone(tour);
  // Served before the start, so that the client already finds the SDK switched on when it reads
  // its settings.
  phone.ServeCfg("common.xml", "<IsUsePlatformSdk>1</IsUsePlatformSdk>");
  phone.Start([&] { InstallHost(tour); });
  MediaEndpoints media(phone.server);
  media.KeepPhoto("1-ben", GetPhoto(tour, "ben"));
  // Made before the login, whose call to the host is among those expected at the end.
  const HostWatch watch(tour);
  Game game(phone, "services");
  game.tellsLogin = true;
  LogInBySdk(phone, game);
  AddOddFriends(tour, media);
  OpenPanel panel(tour, OpenFriends(tour));
  SeeFriends(panel);
  TakePhoto(panel);
  SeeApprovedPhoto(panel, media);
  Talk(panel);
  PayAndShare(panel);
  for (const char* call : ExpectedCalls) watch.Expect(call);
  FailTwice(panel, phone.server);
}
}  // namespace demo
