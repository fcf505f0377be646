#include "platform/core/device.h"
#include "platform/host/host_recorder.h"
#include "platform/scene/teller.h"
#include "platform/script/binding.h"

namespace platform {
namespace {
using test::Lines, test::Raises, test::Teller, testing::ElementsAre;

struct Hosts : test::SceneTest {
  std::vector<std::string> TakeCalls() {
    std::vector<std::string> calls;
    for (const HostCall& call : host.TakeCalls()) calls.push_back(call.ToString());
    return calls;
  }

  HostRecorder& host = HostRecorder::Instance();
  const HostObject activity = HostObject::Activity();
};

TEST_F(Hosts, CallsAreRecordedWithTheirTypesAndAnsweredAsTold) {
  host.Answer(HostRecorder::Activity, "freeSpace", int64_t{5});
  host.SetField("shop.Config", "servers", std::vector<std::string>{"a", "b"});
  host.AnswerWith("shop.Cart", "count", [](const HostCall& call) { return call.target.GetNumber(); });

  host.Answer(HostRecorder::Activity, "nickname", {});
  EXPECT_EQ(activity.Call<std::optional<std::string>>("nickname", std::optional<std::string>()),
            std::nullopt);
  activity.Call("pay", "gem", 3, int64_t{120}, 0.5f, true);
  EXPECT_EQ(activity.Call<int64_t>("freeSpace"), 5);
  EXPECT_THAT(HostObject::Class("shop.Config").GetField<std::vector<std::string>>("servers"),
              ElementsAre("a", "b"));
  EXPECT_EQ(HostObject::Create("shop.Cart", activity).Call<int32_t>("count"), 1);
  EXPECT_EQ(HostObject::Class("shop.Cart").Call<int32_t>("count"), 0);
  EXPECT_THAT(TakeCalls(),
              ElementsAre("activity.nickname(null)", "activity.pay(\"gem\", 3, 120L, 0.5f, true)",
                          "activity.freeSpace()", "shop.Cart.new(activity)", "shop.Cart#1.count()",
                          "shop.Cart.count()"));
}

TEST_F(Hosts, FieldsOfAClassCanBeWritten) {
  host.SetField("shop.Config", "isOpen", false);
  const HostObject config = HostObject::Class("shop.Config");
  config.SetField("isOpen", true);
  EXPECT_TRUE(config.GetField<bool>("isOpen"));
  EXPECT_EQ(host.GetField("shop.Config", "isOpen"), HostValue(true));
  EXPECT_THAT([&] { config.SetField("isOpen", "yes"); }, Raises("shop.Config.isOpen has another type"));
  EXPECT_THAT([&] { config.SetField("owner", "Ann"); }, Raises("no field shop.Config.owner"));
}

TEST_F(Hosts, WhatTheHostLacksRaises) {
  host.AddClass("shop.Config");
  host.MarkMissing(HostRecorder::Activity, "share");
  host.Answer(HostRecorder::Activity, "level", 3);
  EXPECT_THAT([&] { activity.Call("share"); }, Raises("no method activity.share"));
  EXPECT_THAT([&] { activity.Call<bool>("isOnline"); }, Raises("no answer to activity.isOnline"));
  EXPECT_THAT([&] { activity.Call<int64_t>("level"); }, Raises("another type"));
  EXPECT_THAT([] { HostObject::Create("shop.Till"); }, Raises("no class shop.Till"));
  EXPECT_THAT([] { HostObject::Class("shop.Config").GetField<bool>("debug"); },
              Raises("no field shop.Config.debug"));

  Device::Instance().platform = RuntimePlatform::IPhone;
  EXPECT_THAT([&] { activity.Call("vibrate"); }, Raises("only Android"));
}

TEST_F(Hosts, MessagesArriveInALaterFrameThanTheCallThatCausedThem) {
  TypeRegistry::Instance().Add<Teller, Component>("Teller").Handler(
      "OnLogin", [](Teller&, std::string user) { Tell(user); });
  host.AnswerWith(HostRecorder::Activity, "login", [](const HostCall&) {
    Host::SendMessage("Nobody", "OnLogin", "lost");
    Host::SendMessage("Driver", "OnLogout");
    Host::SendMessage("Driver", "OnLogin", "Ann");
    return HostValue();
  });
  const Ref<Teller> driver = Make("Driver");
  driver->quiet = true;
  driver->Once("frame", [&] { activity.Call("login"); });
  TakeStory();
  EXPECT_EQ(StepAndTake(), "");
  EXPECT_EQ(StepAndTake(), "Ann");
  EXPECT_THAT(TakeLog(), Lines("no object \"Nobody\"", "no handler of the message \"OnLogout\""));
}

TEST_F(Hosts, PauseReachesAllThatWereEverActiveInTheOrderOfCreation) {
  const Ref<Teller> a = Make("a"), b = Make("b");
  Make("never", nullptr, false);
  a->GetOwner().SetParent(b->GetOwner(), Keep::Local);
  b->GetOwner().SetActive(false);
  TakeStory();
  Host::Pause();
  Host::Resume();
  Host::Quit();
  EXPECT_FALSE(client.IsOver());
  EXPECT_EQ(StepAndTake(), "a.pause b.pause a.resume b.resume");
  EXPECT_TRUE(client.IsOver());
}
}  // namespace
}  // namespace platform
