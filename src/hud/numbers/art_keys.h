#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The sprites of the numbers that float over whoever is struck, by the names that the layout gives them.

// Sets of digits. A digit follows the name.
struct ArtNumberType : foundation::Names<ArtNumberType> {
  const std::string NOTSHOW = Text(11010);  // has none
  const std::string HIT = Text(11011);
  const std::string CRITICAL = Text(11012);
  const std::string TREAT = Text(11013);
  const std::string GET_HIT = Text(11014);
  const std::string PET_HIT = Text(11015);
  const std::string TREASURE_HIT = Text(11016);
  const std::string DEADLY = Text(11017);
};

// Words, icons and minus signs.
struct ArtWord : foundation::Names<ArtWord> {
  const std::string ADD_YELLOW = Text(11018);
  const std::string ADD_BLUE = Text(11019);
  const std::string TREAT = Text(11020);
  const std::string MISS = Text(11021);
  const std::string CRITICAL = Text(11012);
  const std::string ABSORB = Text(11022);
  const std::string INVINCIBLE = Text(11023);
  const std::string DEADLY = Text(11017);
  const std::string PARRY = Text(11024);
  const std::string UNYIELDING = INVINCIBLE;
  const std::string TREASURE = "fabaoicon";
  const std::string PET = "chongwuicon";
  const std::string BACKFIRE = "fanshang";
  const std::string CRITICAL_NEGATIVE = "baojijian";
  const std::string PET_NEGATIVE = "chongwujian";
  const std::string HIT_NEGATIVE = "direndiaoxuejian";
  const std::string TREASURE_NEGATIVE = "fabaojian";
  const std::string DEADLY_NEGATIVE = "huixinjian";
  const std::string GET_HIT_NEGATIVE = "wanjiadiaoxuejian";
};
