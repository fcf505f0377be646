#include "audio/game_object_sound_manager.h"

#include "audio/act_runtime_sound_player.h"
#include "audio/audio_manager.h"
#include "resource/pool/asset_status.h"
#include "support/assets_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

struct ObjectSounds : test::AssetsTest {
  ObjectSounds() {
    Put("slash.u", BundleWriter().Add("Slash", "sound", R"({"length": 1})"));
    PutText("words.u", "no sound");
    Start({{"slash.u"}, {"words.u"}}, {{"Sound/Slash.ogg", {"slash.u"}}, {"Sound/Words.ogg", {"words.u"}}});
  }

  static void Play(const Ref<AudioSource>& source, std::string_view name, bool loop = false) {
    GameObjectSoundManager::Instance().Play(*source, source->GetOwner(), name, 0.5f, loop);
  }

  const Ref<AudioSource> source = SceneObject::Create("guard")->Add<AudioSource>();
  const Ref<AudioSource> other = SceneObject::Create("boar")->Add<AudioSource>();
};

TEST_F(ObjectSounds, AreLoadedOnceAndKeptUntilThePoolIsCleared) {
  Pool().GetResMapping = Delegate<std::string(std::string_view)>::Unowned(
      [](std::string_view path) { return path == "Sound/Cut.ogg" ? "Sound/Slash.ogg" : std::string(path); });
  ACTRuntimeSoundPlayer().Play(*source, "Assets/Resources/Sound/Cut.ogg", 0.5f, true);
  EXPECT_FALSE(source->IsPlaying());
  Finish();
  EXPECT_TRUE(source->IsPlaying() && source->Loops());
  EXPECT_EQ(source->GetVolume(), 0.5f);

  AudioManager::Instance().isTempLoseVolume = true;
  Play(other, "Sound/Slash.ogg");
  EXPECT_TRUE(other->IsPlaying() && !other->Loops());
  EXPECT_EQ(other->GetVolume(), 0);
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), ElementsAre(Pair("slash.u", 1)));

  GameObjectSoundManager::ClearPool();
  GameObjectSoundManager::ClearPool();
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
}

TEST_F(ObjectSounds, PlayOnAnObjectWithoutASource) {
  AudioManager::Instance().isTempLoseVolume = true;
  const Ref<SceneObject> drum = SceneObject::Create("drum");
  for (int time = 0; time < 2; ++time) {
    GameObjectSoundManager::Instance().Play(*drum, "Sound/Slash.ogg", 0.5f, true);
    Finish();
    const std::vector<Ref<AudioSource>> sources = drum->GetAllInChildren<AudioSource>();
    ASSERT_EQ(sources.size(), 1);
    EXPECT_TRUE(sources[0]->IsPlaying() && sources[0]->Loops());
    EXPECT_EQ(sources[0]->GetVolume(), 0.5f) << "it heeds no mute";
  }
}

// Each case has what happens while the clip is loaded, who plays it then, and how many references there are
// before the pool is cleared.
TEST_F(ObjectSounds, AClipThatComesLatePlaysOnlyForWhoAskedFirstAndNeverLeaks) {
  struct Case {
    const char* name;
    void (*happens)(const Ref<AudioSource>& source, const Ref<AudioSource>& other);
    std::string playing;
    size_t references;
  };
  const Case cases[] = {
      {"nothing", [](auto&, auto&) {}, "source", 1},
      {"another asks", [](auto&, auto& other) { Play(other, "Sound/Slash.ogg"); }, "source", 1},
      {"the pool is cleared", [](auto&, auto&) { GameObjectSoundManager::ClearPool(); }, "source", 1},
      {"the pool is cleared, and another asks",
       [](auto&, auto& other) {
         GameObjectSoundManager::ClearPool();
         Play(other, "Sound/Slash.ogg");
       },
       "source", 1},
      {"the source is disabled", [](auto& source, auto&) { source->SetEnabled(false); }, "", 1},
      {"the source goes", [](auto& source, auto&) { Destroy(source); }, "", 1},
      {"the object goes", [](auto& source, auto&) { Destroy(source->GetOwner()); }, "", 0},
      {"the object goes, and another asks",
       [](auto& source, auto& other) {
         Destroy(source->GetOwner());
         Play(other, "Sound/Slash.ogg");
       },
       "", 0},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.name);
    const Ref<AudioSource> first = SceneObject::Create("first")->Add<AudioSource>();
    Play(first, "Sound/Slash.ogg", true);
    one.happens(first, other);
    Finish();
    EXPECT_EQ(first && first->IsPlaying(), one.playing == "source");
    EXPECT_FALSE(other->IsPlaying());
    EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().size(), one.references);
    GameObjectSoundManager::ClearPool();
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
  }
  Play(other, "Sound/Slash.ogg");
  Finish();
  EXPECT_TRUE(other->IsPlaying());
}

TEST_F(ObjectSounds, WhatIsNoSoundIsAskedForOnceAndPlaysNothing) {
  Play(source, "Sound/Slash.ogg", true);
  Finish();
  for (const char* name : {"Sound/Words.ogg", "Sound/None.ogg"}) {
    Play(source, name);
    Finish();
    EXPECT_TRUE(source->IsPlaying());  // the earlier sound goes on
    Play(source, name);
    Finish();
    EXPECT_FALSE(source->IsPlaying() || source->clip);
    Play(source, "Sound/Slash.ogg", true);
  }
  EXPECT_THAT(TakeLog(), test::Lines("Sound/None.ogg"));
  GameObjectSoundManager::ClearPool();
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
}
}  // namespace
