// fuzz_messages SEED COUNT: what damaged messages of the servers do to the client, from the stream's bytes to
// the listeners and to a fight. It fails by a sanitizer's report, or by never ending.

#include <fmt/core.h>
#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <memory>
#include <span>

#include "engine/start/bare_driver.h"
#include "engine/start/client.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/number_text.h"
#include "foundation/text/packing.h"
#include "fuzz/fight.h"
#include "fuzz/server_messages.h"
#include "net/definitions/def_parser.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/login_results.h"
#include "net/messages/pluto.h"
#include "net/messages/records/attached_info.h"
#include "net/transport/frame_cutter.h"
#include "platform/files/folders.h"
#include "platform/files/temporary_folder.h"
#include "standin/game/frame.h"
#include "support/mutator.h"
#include "support/sample_definitions.h"

namespace fuzz {
namespace {
// The first message of a stream is fixed, so 99 of these are picked at random.
constexpr int MessagesInAStream = 100, FramesBetweenStreams = 10;
// Bounds what the listener holds, so that the memory printed at the end of each tenth does not
// simply grow with the count of messages.
constexpr size_t KeptEntities = 1000;

// Reads all that a message tells, and keeps the entities for a while.
class Listener {
 public:
  // The type arguments say what the event carries, and through them which Take reads it. Pointers
  // go to the AttachedInfo overload, while numbers, texts and results turn into a FormatArgument.
  Listener() {
    const RPCEvents& events = RPCEvents::Instance();
    Hear<BaseAttachedInfo*>(events.EntityAttached);
    Hear<CellAttachedInfo*>(events.EntityCellAttached);
    Hear<std::shared_ptr<CellAttachedInfo>>(events.AOINewEntity);
    Hear<uint32_t>(events.AOIDelEntity);
    Hear<AttachedInfo*>(events.AvatarAttriSync);
    Hear<AttachedInfo*>(events.OtherAttriSync);
    Hear<CellAttachedInfo*>(events.EntityPosSync);
    Hear<CellAttachedInfo*>(events.EntityPosTeleport);
    Hear<CellAttachedInfo*>(events.OtherEntityPosSync);
    Hear<CellAttachedInfo*>(events.OtherEntityPosTeleport);
    Hear<std::string_view, const platform::List&>(events.RPCResp);
    Hear<std::string_view>(events.ReConnectKey);
    Hear<DefCheckResult>(events.CheckDef);
    Hear<LoginResult>(events.Login);
    Hear<std::string_view, int32_t, std::string_view>(events.BaseLogin);
    Hear<int32_t, uint32_t>(events.ReConnectResp);
    Hear<>(events.DefuseLogin);
  }

  int64_t eventCount = 0;

 private:
  // The action holds a bare pointer to this listener, so the listener must stay in place for as
  // long as events may reach it.
  template <class... Params> void Hear(const std::string& event) {
    EventDispatcher::AddEventListener(event, platform::Action<Params...>::Unowned([this](Params... values) {
                                        // Counts once per event, however many values it has. An
                                        // event without values, such as DefuseLogin, is counted
                                        // and nothing more.
                                        ++eventCount;
                                        (Take(values), ...);
                                      }));
  }
  // The text is thrown away. Making it reads the fields, which is where a sanitizer would notice a
  // bad one.
  void Take(const AttachedInfo* info) { info->ToString(); }
  // Reads the entity at once, then holds it beyond its message. Once there are 1001, the oldest is
  // let go, so entities also die long after they came, between other messages.
  void Take(const std::shared_ptr<CellAttachedInfo>& info) {
    Take(info.get());
    entities.push_back(info);
    if (entities.size() > KeptEntities) entities.pop_front();
  }
  void Take(const platform::List& arguments) { CommonUtils::PackList(arguments); }
  void Take(const foundation::FormatArgument& value) { value.Text(); }

  std::deque<std::shared_ptr<CellAttachedInfo>> entities;
};

// The low bits of an id are its type.
std::shared_ptr<EntityDef> FindLive(uint32_t id) { return DefParser::Instance().GetEntityByID(id % 8); }

// Handles a message as the client's own loop does.
void Handle(std::span<char> body) try {
  // Comes before the decoding, so a body that fails to decode has been handed to the record as
  // well.
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::ReceiveByte({body.data(), body.size()});
  Pluto::Decode(body).HandleData();
} catch (const std::exception& error) {
  // A damaged body may well throw. That is logged and the next body gets its turn, so such an
  // error does not end the run.
  LoggerHelper::Error(foundation::WithoutStack("{0}"), foundation::Describe(error));
}

// What comes over one connection. Three of four messages are damaged, and one stream of four in its frames,
// too.
std::string MakeStream(test::Mutator& mutator) {
  // The first message goes in whole, as the later ones need the avatar that it attaches.
  static const standin::FrameCodec codec;
  const std::span<const std::string> messages = ServerMessages();
  std::string stream = codec.Pack(messages[0]);
  for (int i = 1; i < MessagesInAStream; ++i) {
    const std::string& valid = messages[mutator.Below(messages.size())];
    // The damage is done before packing, so the frame still fits the body and the damaged bytes
    // get as far as the decoder.
    stream += codec.Pack(mutator.Below(4) == 0 ? valid : mutator.Mutate(valid));
  }
  // Here the packed bytes are damaged, so frame heads can suffer, and so can the first message.
  return mutator.Below(4) == 0 ? mutator.Mutate(std::move(stream)) : stream;
}

// Gives how many bodies came out of the stream.
int64_t Receive(std::string_view stream, test::Mutator& mutator) {
  // New for each stream, so half a frame at the end of one does not run into the next.
  net::FrameCutter cutter;
  net::ReceivedBodies bodies;
  int64_t count = 0;
  while (!stream.empty()) {
    const std::span<char> room = cutter.GetRoom();
    // Between 1 and 4096 bytes, or less if the room or the stream is smaller. Frames thus arrive
    // split at odd places or several at once.
    const std::string_view piece = stream.substr(0, std::min(room.size(), 1 + mutator.Below(4096)));
    std::ranges::copy(piece, room.begin());
    stream.remove_prefix(piece.size());
    try {
      cutter.Cut(piece.size(), bodies);
    } catch (const platform::Error&) {
      stream = {};  // a frame that is too long ends the connection
    }
    // Runs after a failed cut too: bodies that were complete before the bad frame are still
    // handled.
    for (; bodies.Count() > 0; ++count) Handle(bodies.TakeNext());
    bodies.Clear();
  }
  return count;
}

// On Linux ru_maxrss counts kilobytes. It is the highest value so far and never falls.
int64_t PeakMegabytes() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  return usage.ru_maxrss / 1024;
}

void Run(uint64_t seed, int64_t count) {
  // Declared before the client, so that the folder is removed after the client is gone.
  const platform::TemporaryFolder folder;
  engine::ClientOptions options;
  options.dataFolder = folder.Path();
  options.fast = true;
  options.firstScene = "";
  engine::Client client(options);
  client.Start(engine::BareDriver::Create);
  platform::Folders::Instance().working = folder.Path();
  test::LoadSampleDefinitions();
  Fight::SetUp();
  // Pluto gets the definition from the id alone, whether or not such an entity has come:
  // 0x0008000D % 8 is 5, a monster.
  Pluto::GetEntity.Set<FindLive>();
  // Log lines are made and dropped.
  SystemConfig::Instance().IsRunInMemory = true;
  RPCMsgLogManager::Release();

  const auto start = std::chrono::steady_clock::now();
  // One generator picks the messages, the damage, the sizes of the pieces and the recording, so
  // the same seed gives the same choices again.
  test::Mutator mutator(seed);
  Listener listener;
  int64_t handled = 0;
  for (int tenth = 1; tenth <= 10; ++tenth) {
    // Bodies are counted, not streams, and the limit is checked between streams, so a tenth may
    // overshoot. With a count of 5 the first limit is 5 * 1 / 10 = 0, and its line is printed
    // without any stream.
    while (handled < count * tenth / 10) {
      // About half of the streams are recorded, so that Handle goes both ways.
      RPCMsgLogManager::SetRecord(mutator.Below(2) == 0);
      Fight::GoOn();
      for (int frame = 0; frame < FramesBetweenStreams; ++frame) client.Step();
      handled += Receive(MakeStream(mutator), mutator);
      RPCMsgLogManager::DoRecord();
    }
    fmt::print("{:>10} messages, {:>10} events, {:>5.0f} s, at most {} MB\n", handled, listener.eventCount,
               std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(),
               PeakMegabytes());
    // A sanitizer may abort the process, and lines still in the buffer of a pipe would be lost.
    std::fflush(stdout);
  }
}
}  // namespace
}  // namespace fuzz

int main(int count, char** arguments) try {
  // The program's own name is counted too, hence 3 for two arguments.
  if (count != 3) throw platform::Error("it takes a seed and a count of messages");
  fuzz::Run(foundation::ParseNumber<uint64_t>(arguments[1]), foundation::ParseNumber<int64_t>(arguments[2]));
  return EXIT_SUCCESS;
} catch (const std::exception& error) {
  fmt::print(stderr, "fuzz_messages: {}\n", error.what());
  return EXIT_FAILURE;
}
