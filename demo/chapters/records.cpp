// The action data in the package of a phone that has booted, and the bytes of a server's damage message.

#include <fmt/format.h>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "loader/files/file_access_manager.h"
#include "platform/core/pool.h"
#include "platform/scene/built_in.h"
#include "platform/script/lua_state.h"
#include "proto/actdata/action_files.h"
#include "proto/codec/game_proto_utils.h"
#include "proto/codec/record_text.h"
#include "proto/messages/damage_messages.h"

namespace demo {
namespace {
// Reads the action data from the package on a worker, sends a damage message through its byte form
// and back, and reads the data once more with one file cut short. ReadOnAWorker serves both
// readings, and the source it is given decides whether the bytes come whole or damaged. The
// message is checked twice, by the C++ parser and by a Lua script. The phone must have booted
// before, since the files come through its FileAccessManager.
constexpr std::string_view SkillFile = "ACTDataSkill.pbuf";

std::optional<std::string> FromThePackage(std::string_view name) {
  return FileAccessManager::LoadBytes(fmt::format("{}{}", proto::ActionDataFolder, name));
}

std::optional<std::string> WithSkillsCutOff(std::string_view name) {
  std::optional<std::string> bytes = FromThePackage(name);
  // Without its last byte the skill file ends too early, while the other files pass unchanged. A
  // skill file that is missing altogether throws here.
  if (name == SkillFile) bytes.value().pop_back();
  return bytes;
}

ACTSerializableData ReadOnAWorker(Tour& tour, const proto::ActionFileSource& source) {
  // Both functions given to the pool hold their own share of these objects, so the worker never
  // writes into freed memory, even if the wait below is left by an exception.
  const auto data = std::make_shared<ACTSerializableData>();
  const auto isRead = std::make_shared<bool>();
  platform::Pool::Run([data, source] { *data = proto::ReadActionData(source); },
                      [isRead] { *isRead = true; });
  // The data may be touched here only once isRead is set. Until then it belongs to the worker.
  tour.StepUntil("the end of the reading", [&] { return *isRead; });

  proto::ForEachActionFile(
      [&](std::string_view name, auto map) { tour.Tell("  {:<22}{}", name, (*data.*map).Count()); });
  // The worker is done by now, so the maps can be moved out instead of copied.
  return std::move(*data);
}

void ReadTheActionData(Tour& tour) {
  tour.Tell("A worker reads the action data from the package. The records of each file:");
  const ACTSerializableData data = ReadOnAWorker(tour, FromThePackage);
  // The entry for each file is a pointer to a member, which picks the map that this file fills.
  // Every map must hold at least one record.
  proto::ForEachActionFile(
      [&](std::string_view name, auto map) { Tour::Expect(name, !(data.*map).IsEmpty()); });

  ACTDataSkill& skill = *data.SkillsDict.begin()->second;
  tour.Tell("Skill {} lasts {} s. Its events, by index:", skill.ID, skill.Duration);
  for (const auto& event : skill.GetEvents())
    tour.Tell("  {:>2}  {:<20} after {} s", event->EventIndex, proto::ToText(event->EventFXType),
              event->Delay);
  // Equal indices next to each other still count as sorted, only a step down fails.
  Tour::Expect("the events in order",
               std::ranges::is_sorted(skill.GetEvents(), {}, &ACTEventBase::EventIndex));
}

void PassADamageMessage(Tour& tour) {
  // The second damage is negative, so the round trip also covers the sign, and it leaves events at
  // its default.
  const PbSpellDamageInfo sent{
      .caster_id = 7,
      .spell_id = 1001,
      .action_id = 1,
      .damages = {{.target_id = 21, .damage = 500, .events = 3}, {.target_id = 22, .damage = -40}}};
  const std::string bytes = DataSerializer::Write(sent);
  tour.Tell("A damage message is written: {:02X}", fmt::join(std::as_bytes(std::span(bytes)), " "));

  const std::string parsed = proto::ToText(GameProtoUtils::ParseProto<PbSpellDamageInfo>(bytes));
  tour.Tell("ParseProto makes of it: {}", parsed);
  // Compares the texts of both messages, so a field counts only as far as ToText writes it.
  Tour::Expect("the message that was written", parsed == proto::ToText(sent));

  platform::LuaState lua;
  // A new LuaState does not know ShowDamage, so the module and the script have to be loaded before
  // the call.
  lua.OpenModule("pb");
  lua.RunChunk(platform::BuiltIn::Text("scripts/tour/records").value());
  lua.Call("ShowDamage", bytes);
  tour.ExpectLine("7 deals 500 to 21");
  tour.ExpectLine("7 deals -40 to 22");
}

void ReadACutOffFile(Tour& tour) {
  tour.Tell("The action data again, but the skill file is cut off:");
  const ACTSerializableData data = ReadOnAWorker(tour, WithSkillsCutOff);
  tour.ExpectLine(SkillFile);
  // The effects must be empty too, although their file was left whole: the broken skill file costs
  // more than its own records, while the actors remain.
  Tour::Expect("the actors alone",
               !data.ActorsDict.IsEmpty() && data.SkillsDict.IsEmpty() && data.VisualFXsDict.IsEmpty());

  const ACTDataActor& actor = *data.ActorsDict.begin()->second;
  tour.Tell("Actor {} is still there, with the model {}.", actor.ID, actor.GetModelAssetPath());
}
}  // namespace

void PlayRecords(Tour& tour) {
  tour.ShowOnly({"A script reads"});
  Phone phone(tour);
  phone.Start();
  phone.Boot();

  ReadTheActionData(tour);
  PassADamageMessage(tour);
  ReadACutOffFile(tour);
}
}  // namespace demo
