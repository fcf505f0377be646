/*
 * Measures whole seconds of a battle through one template, Fight, whose arguments choose who
 * judges the hits and how many seconds pass before the timing starts. Two rows compare a fight
 * with people who only stand, once with the server as judge and once with the client. The third
 * compares a fight with itself, to show whether a long past makes it slower.
 */
#include "combat/battle.h"
#include "support/comparison.h"

namespace {
using bench::Battle;
using Judge = Battle::Judge;

template <Judge judge, int SecondsBefore> void Fight(benchmark::State& state) {
  Battle battle(judge);
  for (int i = 0; i < SecondsBefore; ++i) battle.PlaySecond();
  for (auto _ : state) battle.PlaySecond();
  // Checked once after the loop, so that a battle that died down is reported as an error and not
  // as a fast result. With Nobody as judge no fight is expected.
  if (judge != Judge::Nobody && !battle.IsFierce()) state.SkipWithError("not everybody fights");
}

constexpr auto Stand = Fight<Judge::Nobody, 1>;
constexpr const char* StandText = "as many frames in which the same 200 people only stand";

const bench::Row FightFrame({.name = "fight_frame",
                             .measured = Fight<Judge::Server, 1>,
                             .atMost = 2.5,
                             .baseline = Stand,
                             .baselineText = StandText});
const bench::Row JudgedFrame({.name = "judged_frame",
                              .measured = Fight<Judge::Client, 1>,
                              .atMost = 2.5,
                              .baseline = Stand,
                              .baselineText = StandText});

// Divided by the number of fighters this gives the untimed seconds, at one cast per fighter and
// second: with 200 fighters, 100 seconds.
constexpr int ManyCasts = 20'000;
const bench::Row LongFight({.name = "long_fight",
                            .measured = Fight<Judge::Server, ManyCasts / Battle::Fighters>,
                            .atMost = 1.2,
                            .baseline = Fight<Judge::Server, 1>,
                            .baselineText = "the same frames after 200 casts, and not 20,000"});
}  // namespace
