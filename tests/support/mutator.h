#pragma once

#include <cstdint>
#include <string>

namespace test {
// Damages bytes, to show that their reader survives anything. A seed gives the same run on every machine.
//   Mutator mutator(1);
//   for (int round = 0; round < MutationRounds(); ++round) Read(mutator.Mutate(sample));
class Mutator {
 public:
  explicit Mutator(uint64_t seed) : state(seed) {}

  // Gives the bytes with a few flips, cuts, inserts, repeats or extreme lengths; others at each call.
  std::string Mutate(std::string bytes);

  // A draw for the caller, who may have choices of his own.
  size_t Below(size_t bound);

 private:
  void ChangeOnce(std::string& bytes);

  uint64_t state;
};

// How many damaged samples a test reads. MUTATION_ROUNDS in the environment raises it for a longer hunt.
int MutationRounds();
}  // namespace test
