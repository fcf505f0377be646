#pragma once

#include <cstdlib>
#include <string>

namespace test {
// How often a random test plays: few enough times for every run, unless this variable of the environment asks
// for a longer hunt.
inline int Rounds(const char* variable, int inEveryRun) {
  const char* wanted = std::getenv(variable);
  return wanted ? std::stoi(wanted) : inEveryRun;
}
}  // namespace test
