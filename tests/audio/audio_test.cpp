#include "audio/audio_test.h"

#include <fmt/format.h>

#include <cmath>
#include <map>

#include "act/system/act_system_driver.h"
#include "audio/audio_manager.h"
#include "platform/media/audio_source.h"
#include "resource/pool/asset_status.h"
#include "support/tables.h"

namespace audio {
using namespace platform;

namespace {
// The names of the clips by their lengths.
const std::map<float, std::string>& Clips() {
  static const std::map<float, std::string> clips = {{101.0f, "fire"}, {102.0f, "reeds"}, {103.0f, "embers"},
                                                     {0.5f, "click"},  {4.0f, "gong"},    {2.7f, "hello"},
                                                     {5.9f, "story"}};
  return clips;
}
}  // namespace

AudioTest::AudioTest() {
  std::vector<Bundle> bundles = {{"words.u"}};
  std::vector<Asset> assets = {{"words.ogg", {"words.u"}}};
  PutText("words.u", "no sound");
  for (const auto& [length, name] : Clips()) {
    Put(name + ".u", BundleWriter().Add(name, "sound", fmt::format(R"({{"length": {}}})", length)));
    bundles.push_back({name + ".u"});
    assets.push_back({name + ".ogg", {name + ".u"}});
  }
  Start(bundles, assets);
  test::SetRows("music", {"<id>0</id><volume>1</volume><path>embers.ogg</path>",
                          "<id>1</id><audioNum>1</audioNum><volume>0.6</volume><path>fire.ogg</path>",
                          "<id>2</id><audioNum>1</audioNum><volume>0.4</volume><path>reeds.ogg</path>",
                          "<id>3</id><audioNum>2</audioNum><volume>0.8</volume><path>embers.ogg</path>",
                          "<id>4</id><audioNum>1</audioNum><volume>1</volume><path>words.ogg</path>"});
  test::SetRows("sound", {"<id>1</id><path>click.ogg</path>",
                          "<id>2</id><path>gong.ogg</path><volume>0.5</volume><pitch>200</pitch>",
                          "<id>3</id><path>words.ogg</path>", "<id>4</id>",
                          "<id>20001</id><path>hello.ogg</path>", "<id>20002</id><path>story.ogg</path>",
                          "<id>-1</id><path>gong.ogg</path><priority>5</priority>",
                          "<id>-2</id><path>hello.ogg</path><priority>5</priority>",
                          "<id>-3</id><path>story.ogg</path><priority>6</priority>"});
  root->Add<ACTSystemDriver>();
  AudioManager::Instance().SetRootGameObject(*root);
  Step(0);
}

std::string AudioTest::Hear() const {
  std::string all;
  for (const Ref<AudioSource>& source : root->GetAllInChildren<AudioSource>()) {
    if (source->IsPlaying())
      all += fmt::format("{}{} {:.2f}", all.empty() ? "" : ", ", Clips().at(source->clip->length),
                         source->GetVolume());
  }
  return all;
}

void AudioTest::Wait(double seconds) {
  Step(FrameSeconds, static_cast<int>(std::lround(seconds / FrameSeconds)));
}

size_t AudioTest::CountHeld() { return AssetStatus::GetAssetReferenceCountDict().size(); }
}  // namespace audio
