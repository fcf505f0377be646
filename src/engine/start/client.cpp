#include "engine/start/client.h"

#include <algorithm>
#include <atomic>
#include <csignal>
#include <filesystem>
#include <thread>

#include "act/register_types.h"
#include "audio/register_types.h"
#include "combat/register_types.h"
#include "engine/start/register_types.h"
#include "foundation/system/random_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "graphics/register_types.h"
#include "hud/register_types.h"
#include "loader/register_types.h"
#include "lua/api/register_types.h"
#include "lua/driver/register_types.h"
#include "net/register_types.h"
#include "platform/core/application.h"
#include "platform/core/clock.h"
#include "platform/core/device.h"
#include "platform/core/display.h"
#include "platform/core/mailbox.h"
#include "platform/core/random.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/input/mouse.h"
#include "platform/register_types.h"
#include "platform/scene/built_in.h"
#include "platform/scene/frame.h"
#include "platform/types/type_registry.h"
#include "resource/register_types.h"
#include "scene/register_types.h"
#include "sdk/register_types.h"
#include "ui/controls/register_types.h"
#include "ui/register_types.h"
#include "view/register_types.h"
#include "world/register_types.h"

namespace engine {
namespace {
using namespace platform;

// The registration of each room, from the ground up.
constexpr void (*TypeRegistrations[])(TypeRegistry&) = {
    platform::RegisterTypes, ui::RegisterTypes,         loader::RegisterTypes,   net::RegisterTypes,
    sdk::RegisterTypes,      lua_driver::RegisterTypes, resource::RegisterTypes, graphics::RegisterTypes,
    scene::RegisterTypes,    act::RegisterTypes,        audio::RegisterTypes,    ui::RegisterWidgetTypes,
    view::RegisterTypes,     world::RegisterTypes,      combat::RegisterTypes,   hud::RegisterTypes,
    lua_api::RegisterTypes,  engine::RegisterTypes,
};

std::atomic<bool> signalled = false;

void NoteSignal(int signal) {
  signalled = true;
  std::signal(signal, SIG_DFL);
}

std::string BesideTheProgram(std::string_view name) {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / name;
}

// The one that was given, or else the one of that name beside the program.
std::string ExistingFolder(const std::string& given, std::string_view role) {
  const std::string folder = given.empty() ? BesideTheProgram(role) : given;
  if (!Files::IsFolder(folder)) throw Error("there is no {} folder \"{}\"", role, folder);
  return std::filesystem::canonical(folder);
}

int FramesPerSecond() {
  const Display& display = Display::Instance();
  return display.targetFrameRate > 0 ? std::min(display.targetFrameRate, display.refreshRate)
                                     : display.refreshRate;
}
}  // namespace

void Client::EndOnSignals() {
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, NoteSignal);
}

void Client::Start(const std::function<void()>& prepare) {
  if (std::exchange(started, true)) throw Error("the client is started already");
  try {
    SetUpPlatform();
    for (const auto registerTypes : TypeRegistrations) registerTypes(TypeRegistry::Instance());
    resource::AddLooks();
    graphics::AddLooks();
    view::AddLooks();
    if (prepare) prepare();
    if (!options.firstScene.empty()) BuiltIn::OpenScene(options.firstScene);
  } catch (...) {
    ShutDown();
    throw;
  }
  lastFrame = lastDue = std::chrono::steady_clock::now();
}

void Client::Step() {
  if (!options.fast) return Frame::Step(WaitForFrame());
  Mailbox::Instance().Settle();
  Frame::Step(1.0 / FramesPerSecond());
}

bool Client::IsOver() const {
  if (!started || signalled || Application::Asked().quit) return true;
  return options.frames && Clock::FrameCount() >= *options.frames;
}

void Client::ShutDown() {
  if (started) Frame::ShutDown();
  started = false;
}

std::string Client::ContentFolder() const { return ExistingFolder(options.contentFolder, "content"); }

// These singletons are the first, so that all later ones can still use them while they go.
void Client::SetUpPlatform() const {
  Folders& folders = Folders::Instance();
  folders.application = ContentFolder();
  folders.package = folders.application + "/StreamingAssets";
  if (options.dataFolder.empty()) Files::MakeFolders(BesideTheProgram("data"));
  folders.data = ExistingFolder(options.dataFolder, "data");

  Device& device = Device::Instance();
  if (options.platform) {
    device.platform = static_cast<RuntimePlatform>(*options.platform);
    device.isEditor =
        device.platform == RuntimePlatform::MacEditor || device.platform == RuntimePlatform::WindowsEditor;
  }

  if (options.seed) {
    Random::Engine().Seed(*options.seed);
    RandomUtils::Shared().Seed(~*options.seed);  // with the same seed, both would draw the same numbers
  }
  if (!options.fast) RunningClock::FollowTheSystem();
  Mouse::Instance();  // made now, to hear of every finger from the first on

  // A destructor that logs makes the logger anew, which then needs its switches and the name of its folder.
  SystemConfig::Instance();
  a10001::GetOutPutPath();
}

// Gives the seconds since the last frame. A late frame is not made up for by a burst.
double Client::WaitForFrame() {
  const auto interval = std::chrono::nanoseconds(std::chrono::seconds(1)) / FramesPerSecond();
  lastDue = std::max(lastDue + interval, std::chrono::steady_clock::now());
  std::this_thread::sleep_until(lastDue);
  const Time now = std::chrono::steady_clock::now();
  return std::chrono::duration<double>(now - std::exchange(lastFrame, now)).count();
}
}  // namespace engine
