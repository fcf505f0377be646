/*
 * Runs the photo widget and its manager against a local server and a recording SDK, from a
 * script's request to the picture on screen and the file on disk. A request first checks a
 * player's status and version, gets the picture if the file kept here doesn't match, and then
 * calls back. A player can have two files, one approved and one under review, and isPlayer decides
 * which the server is asked about first. The fixture turns the outcome into short texts, such as
 * check1 get1 or Leaf, which the tables compare.
 */
#include <utime.h>

#include <map>
#include <optional>

#include "foundation/crypto/base64.h"
#include "foundation/crypto/secrets.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "hud/photos/photo_manager_ex.h"
#include "hud/photos/x_photo.h"
#include "platform/files/files.h"
#include "platform/render/image_header.h"
#include "standin/http/digest.h"
#include "standin/http/media_endpoints.h"
#include "support/allocations.h"
#include "support/data_path.h"
#include "support/images.h"
#include "support/recording_sdk.h"
#include "support/run_case.h"
#include "support/tables.h"
#include "ui/atlas/atlas_test.h"

namespace hud {
namespace {
using namespace platform;
using foundation::ToBase64;
using test::DataPath;
using testing::ElementsAre, testing::IsEmpty;

constexpr std::string_view Endpoint = "/cgi-bin/icon?";

// A picture is known by its width.
std::string Picture(int width) { return test::Png(width, 1); }

// What the server calls the picture.
std::string VersionOf(std::string_view picture) {
  // The hash covers the salt and then the base64 text, not the raw bytes. A kept file counts as up
  // to date if this value equals the one in the reply to the check.
  return standin::Md5(foundation::Secrets::Get("mediaUploadSalt") + ToBase64(picture));
}

// The server says of each player what the test has written down. Icon 1 is a leaf, and 2 a cloud.
struct Photos : ui::AtlasTest {
  // To the actions "check" and "get".
  struct Replies {
    // check is a status character, a comma and a version; get is 0,1, and then the picture in
    // base64, or it begins with another code for a refusal.
    std::string check, get{};
  };

  Photos() {
    test::SetRows("icon_item", {"<id>1</id><icon>Leaf</icon>", "<id>2</id><icon>Cloud</icon>"});
    SetEndpoint(server.Address() + std::string(Endpoint));
    // Ask notes whether the image shows at the very moment of the callback, so one that came too
    // early would record false. The pcall is for a photo whose object is gone by then. Icon 1 is
    // the fallback, and a left out isPlayer counts as false.
    RunMain(R"(
      function Ask(photo, name, isPlayer)
        photo:SetPhoto(name, isPlayer == true, '', 1, function(...)
          local isThere, isShown = pcall(function() return photo.owner:Get('ImageWrapper').enabled end)
          Record(name, isThere and isShown, ...)
        end)
      end
      function Tell(...) Record('told', ...) end)");
  }
  static void SetEndpoint(const std::string& url) {
    SystemConfig::Instance().CfgNodeData.Set("photoServerPath", url);
  }

  // The server knows these players.
  void Serve(const std::map<std::string, Replies>& byName) {
    // The handler keeps its own copy of the table. The name is the value of the third field of the
    // query, and at() throws for a name that the test hasn't listed.
    server.Handle("/cgi-bin/icon", [byName](const standin::RecordedRequest& request) {
      const auto fields = foundation::Split(request.query, '&');
      const Replies& replies = byName.at(std::string(fields.at(2).substr(fields[2].find('=') + 1)));
      return std::optional(fields[0] == "action=check" ? replies.check : replies.get);
    });
  }

  XPhoto& Add(std::string_view global = "photo") const {
    const Ref<SceneObject> object = SceneObject::Create(global, canvas->GetOwner());
    UiRect::Of(*object).SetSize({100, 100});
    const Ref<XPhoto> photo = object->Add<XPhoto>();
    LuaDriver::Instance()->GetState().Globals().Set(global, photo);
    return *photo;
  }
  static void Run(std::string_view script) {
    EXPECT_EQ(test::RunCase(LuaDriver::Instance()->GetState(), script), "");
  }
  // The photo's width, and the name of the icon.
  static std::string ShownBy(const XPhoto& photo) {
    // An enabled image adds its width and the children add their icons, so 5 is a photo alone,
    // Leaf an icon alone, and 5Leaf would betray an icon left beneath the photo.
    const Ref<ImageWrapper> image = photo.GetOwner().Get<ImageWrapper>();
    std::string shown = image->IsEnabled() ? fmt::format("{}", image->GetTexture()->width) : "";
    for (const Ref<SceneObject>& child : photo.GetOwner().GetChildren()) shown += ShownIn(*child);
    return shown;
  }

  static std::string Path(std::string_view file) { return DataPath("Photo/").append(file); }
  static void KeepFile(const std::string& file, std::string_view bytes) {
    Files::MakeFolders(Path(""));
    Files::Write(Path(file), bytes);
  }
  // The widths of the approved photo and of that under review; 0 without one.
  struct Kept {
    int approved = 0, underReview = 0;
    bool operator==(const Kept&) const = default;
  };
  static void Keep(const std::string& name, Kept widths) {
    // A width of 0 writes nothing, and it doesn't remove a file that is there already.
    if (widths.approved) KeepFile(name + ".png", Picture(widths.approved));
    if (widths.underReview) KeepFile(name + "vetphoto.png", Picture(widths.underReview));
  }
  static Kept WhatIsKept(const std::string& name) {
    const auto widthOf = [](const std::string& file) {
      const std::optional<std::string> bytes = Files::Read(Path(file));
      return bytes ? ReadImageSize(*bytes).value_or(ImageSize()).width : 0;
    };
    return {widthOf(name + ".png"), widthOf(name + "vetphoto.png")};
  }

  // As "check0 get1": what was asked, and by which number for the photo.
  std::string TakeAsked() {
    std::vector<std::string> asked;
    // The query begins with action= of 7 characters: from action=check& this takes check, up to
    // the first ampersand, and adds the query's last character, 0 or 1.
    for (const standin::RecordedRequest& request : server.TakeRequests())
      asked.push_back(request.query.substr(7, request.query.find('&') - 7) + request.query.back());
    return fmt::format("{}", fmt::join(asked, " "));
  }

  standin::HttpServer server;
};

TEST_F(Photos, FollowWhatTheServerSaysOfThem) {
  const auto says = [](char status, int width) {
    return fmt::format("{},{}", status, VersionOf(Picture(width)));
  };
  const auto sends = [](int width) { return "0,1," + ToBase64(Picture(width)); };
  // Status 4 or 5 ends the request, 3 stands for the approved photo, 1 for one under review, and 2
  // drops the player's file under review. In my_new_approved the check of number 0 answers 3 with
  // the version of 8, but the approved file is 5, so get1 replaces it and leaves {8, 8}. An empty
  // reply to the check leads to a get for another player, while my_last_known shows the kept 8 as
  // it is.
  const struct {
    std::string name;
    bool isPlayer;
    Kept before;
    Replies replies;
    std::string asked, shown;
    Kept after;
  } cases[] = {
      {"without_one", false, {5}, {"4", sends(7)}, "check1", "", {5}},
      {"at_an_error", false, {5}, {says('5', 5), sends(7)}, "check1", "", {5}},
      {"there", false, {5}, {says('3', 5), sends(7)}, "check1", "5", {5}},
      {"missing", false, {}, {says('3', 7), sends(7)}, "check1 get1", "7", {7}},
      {"out_of_date", false, {5}, {says('3', 7), sends(7)}, "check1 get1", "7", {7}},
      {"under_review", false, {5}, {says('1', 5), sends(7)}, "check1", "5", {5}},
      {"of_no_known_status", false, {5}, {says('?', 5), sends(7)}, "check1", "5", {5}},
      {"of_no_version", false, {5}, {"3,", sends(7)}, "check1 get1", "7", {7}},
      {"of_no_status", false, {5}, {"", sends(7)}, "check1 get1", "7", {7}},

      {"refused", false, {5}, {says('3', 7), "1,no such photo"}, "check1 get1", "Leaf", {5}},
      {"not_sent", false, {5}, {says('3', 7), ""}, "check1 get1", "", {5}},
      {"without_bytes", false, {5}, {says('3', 7), "0,1,"}, "check1 get1", "", {5}},
      {"garbled", false, {5}, {says('3', 7), "0,1,???"}, "check1 get1", "Leaf", {5}},
      {"no_picture", false, {5}, {says('3', 7), "0,1,aGVsbG8="}, "check1 get1", "Leaf", {}},

      {"my_approved", true, {5, 6}, {says('3', 5), sends(7)}, "check0", "5", {5, 6}},
      {"my_rejected", true, {5, 6}, {says('2', 5), sends(7)}, "check0", "5", {5}},
      {"my_new", true, {5}, {says('1', 8), sends(8)}, "check0 get0", "8", {5, 8}},
      {"my_newest", true, {5, 6}, {says('1', 8), sends(8)}, "check0 get0", "8", {5, 8}},
      {"my_new_there", true, {5, 8}, {says('1', 8), sends(7)}, "check0", "8", {5, 8}},
      {"of_another_meanwhile", false, {5}, {says('3', 5), sends(7)}, "check1", "5", {5}},
      {"my_last_known", true, {5, 8}, {"", sends(7)}, "check0", "8", {5, 8}},
      {"like_my_new", false, {8}, {says('3', 8), sends(7)}, "check1", "8", {8}},
      {"my_new_approved", true, {5, 8}, {says('3', 8), sends(8)}, "check0 get1", "8", {8, 8}},
  };
  std::map<std::string, Replies> replies;
  for (const auto& row : cases) replies[row.name] = row.replies;
  Serve(replies);
  for (const auto& [name, isPlayer, before, reply, asked, shown, after] : cases) {
    SCOPED_TRACE(name);
    Keep(name, before);
    const XPhoto& photo = Add();
    Run(fmt::format("Ask(photo, '{}', {})", name, isPlayer));
    Arrive();
    EXPECT_EQ(TakeAsked(), asked);
    EXPECT_EQ(ShownBy(photo), shown);
    EXPECT_EQ(WhatIsKept(name), after);
    // The callback comes once, whatever the outcome, and Ask records true if a photo shows: atoi
    // gives 5 for "5", but 0 for Leaf and for nothing.
    EXPECT_THAT(TakeCalls(), ElementsAre(fmt::format("{}({})", name, atoi(shown.c_str()) > 0)))
        << "once it is shown";
  }
  EXPECT_THAT(TakeLog(), test::Lines("the photo of garbled", "the photo of no_picture is no picture"));
}

TEST_F(Photos, ShowTheirLatestRequestWhateverArrives) {
  Serve({{"ann", {"", "0,1," + ToBase64(Picture(7))}}});
  const XPhoto& photo = Add();
  Run("photo:SetPhotoByIconId(1)");
  Arrive();
  const size_t assets = Asset::CountLiving();
  // The first photo that is sent arrives last.
  const auto sendOld = [](std::string& body) { body = "0,1," + ToBase64(Picture(5)); };
  // The second request is the get of the first Ask: it is held with picture 5 while the second Ask
  // brings 7.
  server.SetFault("/cgi-bin/icon", {.onlyRequest = 2, .change = sendOld, .holdAfter = 1});
  Run("Ask(photo, 'ann')");
  Arrive();
  Run("Ask(photo, 'ann')");
  Arrive();
  EXPECT_EQ(ShownBy(photo), "7");
  EXPECT_THAT(TakeCalls(), ElementsAre("ann(true)"));
  server.Release("/cgi-bin/icon");
  Arrive();
  EXPECT_EQ(ShownBy(photo), "7");
  // The request that was overtaken still calls back, but its picture changes nothing on screen.
  EXPECT_THAT(TakeCalls(), ElementsAre("ann(true)"));

  // The widget goes while its request is under way.
  const ImageWrapper& image = *photo.GetOwner().Get<ImageWrapper>();
  Run("Ask(photo, 'ann')");
  Step();
  EXPECT_TRUE(image.IsEnabled());
  // Just the component goes. Its object stays with the ImageWrapper, so image, fetched beforehand,
  // may still be asked; the photo reference may not.
  Run("photo:Destroy()");
  Arrive();
  EXPECT_FALSE(image.IsEnabled());
  EXPECT_THAT(TakeCalls(), ElementsAre("ann(false)"));
  EXPECT_EQ(Asset::CountLiving(), assets);
}

TEST_F(Photos, KeepNothingOfThePlayerBefore) {
  Serve({{"ann", {"", "0,1," + ToBase64(Picture(5))}}, {"bob", {"4"}}, {"cat", {"4"}}});
  Keep("cat", {6});
  const XPhoto& photo = Add();
  const auto askFor = [&](std::string_view name) {
    Run(fmt::format("Ask(photo, '{}')", name));
    Arrive();
    return ShownBy(photo);
  };
  EXPECT_EQ(askFor("ann"), "5");
  // bob has no photo, but ann's can't stay, so icon 1 from Ask takes its place. For cat the server
  // has none either, and the file kept here shows.
  EXPECT_EQ(askFor("bob"), "Leaf");
  EXPECT_EQ(askFor("cat"), "6");

  server.HoldBack("/cgi-bin/icon", 1);
  askFor("ann");
  Run("photo:DisplayBeforDown('bob', false, 2)");
  server.Release("/cgi-bin/icon");
  Arrive();
  EXPECT_EQ(ShownBy(photo), "Cloud");
}

TEST_F(Photos, BeginOneRequestAFrame) {
  Serve({{"ann", {"4"}}, {"bob", {"4"}}, {"cat", {"4"}}, {"dan", {"4"}}});
  for (const char* name : {"a", "b", "c"}) Add(name);
  // The second request of b replaces its first before that has begun: bob is neither asked for nor
  // answered, and dan lines up behind cat. So four calls make three checks, one a frame.
  Run("Ask(a, 'ann') Ask(b, 'bob') Ask(c, 'cat') Ask(b, 'dan')");
  std::string asked;
  for (int frame = 0; frame < 3; ++frame) {
    Step();
    Settle();
    asked += TakeAsked() + ";";
  }
  EXPECT_EQ(asked, "check1;check1;check1;");
  // a goes before its request has begun, and so without a callback, unlike a photo whose request
  // is already under way. The ann below is from the round before.
  Run("Ask(a, 'ann') Ask(b, 'bob') Ask(c, 'cat') a:Destroy()");
  Arrive();
  EXPECT_THAT(TakeCalls(), ElementsAre("ann(false)", "cat(false)", "dan(false)", "bob(false)", "cat(false)"));
}

TEST_F(Photos, GoToTheServerAndBack) {
  standin::MediaEndpoints endpoints(server);
  auto& sdk = *SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  const std::string name = "S1 a&b=%";
  Run("me = 'S1 a&b=%' LuaFacade.TakePhotoFromSDCard(me, '100', Tell)");
  EXPECT_THAT(
      sdk.TakeCalls(),
      ElementsAre(fmt::format("TakePhotoFromSDCard(\"{}\", \"{}vetphoto.png\", \"100\")", Path(""), name)));
  Keep(name, {0, 5});
  sdk.OnTakePhotoFinished("1,@,saved,@,1");
  // A second report of the same pick finds no one waiting, so there is one callback and one
  // upload.
  sdk.OnTakePhotoFinished("1,@,again,@,1");
  Arrive();
  EXPECT_THAT(TakeCalls(), ElementsAre("told(1,@,saved,@,1)"));
  const auto uploads = server.TakeRequests();
  ASSERT_EQ(uploads.size(), 1);
  EXPECT_THAT(uploads[0].query, testing::EndsWith("&cross_uuid=S1%20a%26b%3D%25"));

  XPhoto &mine = Add("mine"), &theirs = Add("theirs");
  const auto look = [&] {
    // Both photos are of one player on one device and share the files. theirs starts from the
    // icon, since DisplayBeforDown would show the file under review even with isPlayer false.
    Run("mine:DisplayBeforDown(me, true, 1) theirs:LoadDefaultImage(2)");
    Run("Ask(theirs, me, false) Ask(mine, me, true)");
    Arrive();
    return ShownBy(mine) + " " + ShownBy(theirs);
  };
  EXPECT_EQ(look(), "5 Cloud");
  endpoints.Review(name, standin::MediaEndpoints::Verdict::Approved);
  EXPECT_EQ(look(), "5 5");
}

TEST_F(Photos, AnswerEveryUpload) {
  // The row without a size must come first, since new.png stays on disk once a later row has
  // written it. A file of 1,000,000 bytes is still allowed. A reply succeeds with 0 and one more
  // field; otherwise the text before the first comma is the code, so 3,bad picture gives 3 and
  // 0,a,b gives 0.
  const struct {
    std::optional<size_t> size;
    const char *reply, *answer;
  } cases[] = {{{}, "0,ok", "0,@,image not esit,@,0"},
               {1'000'001, "0,ok", "0,@,file tai big,@,0"},
               {1'000'000, "0,ok", ""},
               {9, "0", "0,@,server return errorCode=0,@,0"},
               {9, "3,bad picture", "0,@,server return errorCode=3,@,0"},
               {9, "7", "0,@,server return errorCode=7,@,0"},
               {9, "0,a,b", "0,@,server return errorCode=0,@,0"},
               {9, "<html>", "0,@,server return errorCode=<html>,@,0"},
               {9, "", "0,@,server return errorCode=,@,0"}};
  for (const auto& [size, reply, answer] : cases) {
    if (size) KeepFile("new.png", std::string(*size, 'x'));
    server.Put("/cgi-bin/icon", reply);
    Run("LuaFacade.UploadPhoto('ann', 'new.png', Tell)");
    Arrive();
    EXPECT_THAT(TakeCalls(), ElementsAre(fmt::format("told({})", answer))) << reply;
  }
  server.SetFault("/cgi-bin/icon", {.status = 500});
  Run("LuaFacade.UploadPhoto('ann', 'new.png', Tell)");
  Arrive();
  EXPECT_THAT(TakeCalls(), ElementsAre("told(0,@,server result == null,@,0)"));
  EXPECT_THAT(TakeLog(), test::Lines("500"));
}

TEST_F(Photos, PassOnWhatComesOfAPick) {
  auto& sdk = *SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  // A success isn't believed without a file, a cancel is passed on as it came, and a result of
  // another form brings no call.
  for (const auto& [result, calls] : {std::pair{"0,@,cancelled,@,0", "told(0,@,cancelled,@,0)"},
                                      {"1,@,saved,@,1", "told(0,@,image not esit,@,0)"},
                                      {"what?", ""}}) {
    Run("LuaFacade.TakePhotoFromSDCard('ann', '100', Tell)");
    sdk.OnTakePhotoFinished(result);
    Arrive();
    EXPECT_EQ(fmt::format("{}", fmt::join(TakeCalls(), "")), calls);
  }
}

TEST_F(Photos, LeaveThePictureThatThePlayerPicksMeanwhile) {
  SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  const std::string version = "," + VersionOf(Picture(5)), picture = "0,1," + ToBase64(Picture(5));
  Serve({{"refused", {"2" + version, picture}}, {"waiting", {"1" + version, picture}}});
  // Status 2 would remove the file under review, and status 1 would put 5 in its place. A pick is
  // under way, though, so the 8 that it wrote stays in both cases, while 5 goes on screen.
  for (const auto& [name, after] : std::map<std::string, Kept>{{"refused", {5, 8}}, {"waiting", {0, 8}}}) {
    const XPhoto& photo = Add();
    Run(fmt::format("LuaFacade.TakePhotoFromSDCard('{0}', '100', Tell) Ask(photo, '{0}', true)", name));
    Keep(name, {.underReview = 8});
    Arrive();
    EXPECT_EQ(ShownBy(photo), "5");
    EXPECT_EQ(WhatIsKept(name), after);
  }
}

TEST_F(Photos, CannotBeAskedForWithoutAServer) {
  SetEndpoint("");
  auto& sdk = *SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  Add();
  Run("Ask(photo, 'ann') LuaFacade.TakePhotoFromSDCard('ann', '100', Tell)");
  // Even a failure that is known at once calls back later, not from within the call.
  EXPECT_THAT(TakeCalls(), IsEmpty());
  Arrive();
  EXPECT_THAT(TakeCalls(), testing::UnorderedElementsAre("ann(false)", "told(0,@,serverPath not esit,@,0)"));
  EXPECT_THAT(sdk.TakeCalls(), IsEmpty());
}

TEST_F(Photos, HaveNoFileWhoseNameLeadsAway) {
  auto& sdk = *SceneObject::Create("sdk")->Add<test::RecordingSdk>();
  // A real picture just outside the photo folder: if ../secret got through, 5 would show instead
  // of Cloud.
  Files::Write(DataPath("secret.png"), Picture(5));
  for (const char* id : {"../secret", "", "a/b", "..", "c:x"}) {
    SCOPED_TRACE(id);
    const XPhoto& photo = Add();
    const auto run = [&](std::string_view script) {
      Run(foundation::ReplaceAll(script, "ID", fmt::format("'{}'", id)));
      Arrive();
      EXPECT_THAT(TakeLog(), test::Lines("the photo of"));
    };
    run("photo:DisplayBeforDown(ID, false, 1) photo:SetPhoto(ID, false, '', 2, Tell)");
    EXPECT_EQ(ShownBy(photo), "Cloud");
    run("LuaFacade.TakePhotoFromSDCard(ID, '100', Tell)");
    run("LuaFacade.TakePhotoFromCamera(ID, '100', Tell)");
    run("LuaFacade.UploadPhoto(ID, 'secret.png', Tell)");
    run("LuaFacade.UploadPhoto('ann', ID, Tell)");
    constexpr auto Missing = "told(0,@,image not esit,@,0)";
    EXPECT_THAT(TakeCalls(), ElementsAre("told()", Missing, Missing, Missing));
  }
  EXPECT_THAT(server.TakeRequests(), IsEmpty());
  EXPECT_THAT(sdk.TakeCalls(), IsEmpty());
}

TEST_F(Photos, LieUponNoIconAndCostNothingWhileTheyShow) {
  Keep("ann", {5});
  Keep("bob", {6, 7});
  XPhoto& photo = Add();
  const Ref<SceneObject> frame = SceneObject::Create("frame", photo.GetOwner());
  EXPECT_FALSE(photo.GetOwner().Get<ImageWrapper>()->takesHits);
  // The icon's atlas arrives after the photo.
  Run("photo:SetPhotoByIconId(1) photo:DisplayBeforDown('ann', false, 1)");
  // A shown photo switches off its children, the frame as well as the icon, and going back to an
  // icon brings the frame back.
  EXPECT_FALSE(frame->IsActive());
  Arrive();
  EXPECT_EQ(ShownBy(photo), "5");
  Run("photo:SetPhotoByIconId(1)");
  EXPECT_TRUE(frame->IsActive());
  Arrive();
  EXPECT_EQ(ShownBy(photo), "Leaf");
  Run("photo:DisplayBeforDown('bob', false, 1)");
  // The picture under review goes before the approved one, 7 before 6.
  EXPECT_EQ(ShownBy(photo), "7");
  Run("photo:DisplayBeforDown('nobody', false, 1)");
  EXPECT_EQ(ShownBy(photo), "Leaf");

  const size_t assets = Asset::CountLiving();
  Run("photo:DisplayBeforDown('bob', false, 1)");
  EXPECT_EQ(Asset::CountLiving(), assets + 2) << "texture and sprite";
  Step(FrameSeconds, 3);
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0);
  Run("photo.owner:Destroy()");
  Step();
  EXPECT_EQ(Asset::CountLiving(), assets);
}

TEST_F(Photos, ShowAlsoIfTheyCannotBeKept) {
  Serve({{"ann", {"", "0,1," + ToBase64(Picture(5))}}});
  SystemConfig::Instance().IsRunInMemory = true;
  const auto look = [this] {
    const XPhoto& photo = Add();
    Run("Ask(photo, 'ann')");
    Arrive();
    return ShownBy(photo);
  };
  EXPECT_EQ(look(), "5");
  EXPECT_FALSE(Files::Exists(DataPath("Photo")));
  SystemConfig::Instance().IsRunInMemory = false;
  // A file in the place of the folder makes the write fail. This comes after the check above,
  // which needs the path to be free.
  Files::Write(DataPath("Photo"), "no folder");
  EXPECT_EQ(look(), "5");
  EXPECT_THAT(TakeLog(), test::Lines("Photo/ann.png"));
}

TEST_F(Photos, LeaveTheDeviceEightDaysAfterTheirLastUse) {
  using std::chrono::hours, std::chrono::system_clock;
  Files::MakeFolders(Path("folder"));
  Keep("old", {5});
  Keep("young", {5});
  // The limit is 192 hours: Old is 193 and Young 191.
  constexpr hours Old(8 * 24 + 1), Young(7 * 24 + 23);
  for (const auto& [file, age] : {std::pair{"folder", Old}, {"old.png", Old}, {"young.png", Young}}) {
    const time_t lastAccess = system_clock::to_time_t(system_clock::now() - age);
    const utimbuf times{lastAccess, lastAccess};
    ASSERT_EQ(utime(Path(file).c_str(), &times), 0);
  }
  // The sweep runs when the manager is first asked for, so the files have to be written and aged
  // before. The folder is old enough too, but stays.
  PhotoManagerEx::Instance();
  EXPECT_THAT(Files::List(Path("")), ElementsAre("folder", "young.png"));
}
}  // namespace
}  // namespace hud
