/*
 * Times reading and writing one damage message with our codec against the code that protobuf
 * generates. MakeDamage builds the message. Its bytes, as DataSerializer writes them, feed both
 * readers and also fill the library's message for writing, so both sides handle the same content.
 * If the library refuses those bytes when reading, or writes others, the run ends with an error.
 */
#include <string>

#include "proto/codec/game_proto_utils.h"
#include "proto/messages/damage_messages.h"
#include "proto/reading.h"
#include "records.pb.h"
#include "support/comparison.h"

namespace {
// Every second target is thrown back, every third takes a critical hit.
PbSpellDamageUnit MakeUnit(int place) {
  // Targets run from 70,100 to 70,109 and damage from 900 to 25,200.
  PbSpellDamageUnit unit{.target_id = 70'100u + place, .damage = 900 + 2'700 * place, .events = 1};
  // Places 0 and 6 meet both conditions and 1, 5 and 7 neither, so full, partly filled and short
  // units are mixed.
  if (place % 3 == 0) {
    unit.events = 3;
    unit.userdata2 = 40 * place;
  }
  if (place % 2 == 0) {
    // Negative for the first places and positive later: -120, -50, 20, 90, 160.
    unit.offset_x = 35 * place - 120;
    unit.offset_z = 210;
    unit.can_move = 1;
    unit.dest_x = 90 * place - 300;
    unit.dest_y = 12;
    unit.dest_z = 540;
    unit.delay_time = 100;
    unit.max_distance = 400;
    unit.speed = 1'200;
    unit.acceleration = -800;
  }
  return unit;
}

PbSpellDamageInfo MakeDamage() {
  constexpr int UnitCount = 10;
  PbSpellDamageInfo damage{.caster_id = 50'021,
                           .spell_id = 1'203,
                           .action_id = 12'031,
                           .ent_x = 18'450,
                           .ent_y = 320,
                           .ent_z = -7'600,
                           .face_y = 135,
                           .origin_x = -40,
                           .origin_z = 150};
  for (int place = 0; place < UnitCount; ++place) damage.damages.push_back(MakeUnit(place));
  return damage;
}

std::string DamageBytes() { return DataSerializer::Write(MakeDamage()); }

void ReadOurs(benchmark::State& state) {
  const std::string bytes = DamageBytes();
  bench::TimeReading(state,
                     [&] { benchmark::DoNotOptimize(GameProtoUtils::ParseProto<PbSpellDamageInfo>(bytes)); });
}
void ReadGenerated(benchmark::State& state) {
  bench::ReadByLibrary<reference::PbSpellDamageInfo>(state, DamageBytes());
}

void WriteOurs(benchmark::State& state) {
  const PbSpellDamageInfo damage = MakeDamage();
  platform::wire::Writer out;
  for (auto _ : state) {
    // One writer serves the whole run, so the bytes of the last pass have to go first.
    out.Clear();
    DataSerializer::Write(damage, out);
    benchmark::DoNotOptimize(out.GetBytes().data());
  }
}
void WriteGenerated(benchmark::State& state) {
  reference::PbSpellDamageInfo damage;
  // Filled from our bytes, so the field values needn't be set a second time for the library's
  // type.
  damage.ParseFromString(DamageBytes());
  std::string out;
  for (auto _ : state) {
    damage.SerializePartialToString(&out);
    benchmark::DoNotOptimize(out.data());
  }
  // Compared once, after the clock has stopped. Equal bytes show that both sides did the same job.
  if (out != DamageBytes()) state.SkipWithError("The library writes other bytes.");
}

const bench::Row RecordRead({.name = "record_read",
                             .measured = ReadOurs,
                             .atMost = 1.2,
                             .baseline = ReadGenerated,
                             .baselineText = "a damage message with ten units by generated code"});
const bench::Row RecordWrite({.name = "record_write",
                              .measured = WriteOurs,
                              .atMost = 1.5,
                              .baseline = WriteGenerated,
                              .baselineText = "a damage message with ten units by generated code"});
}  // namespace
