#include "hud/numbers/number_sprites.h"

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <unordered_map>

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/data/utf8.h"

using namespace platform;

namespace {
std::string_view CutPrefix(std::string_view name, int length) {
  for (; length > 0 && !name.empty(); --length) TakeCodePoint(name);
  return name;
}

// All sprites of the layout, by their keys.
class SpriteSource {
 public:
  void Take(const SceneObject& panel, int prefixLength) {
    for (const Ref<Image>& image : panel.GetAllInChildren<Image>()) {
      const std::string& name = image->GetOwner().GetName();
      const std::string_view key = CutPrefix(name, prefixLength);
      if (!key.empty()) {
        images.insert_or_assign(std::string(key), image);
      } else {
        LoggerHelper::Error(foundation::WithoutStack("{0} has a sprite \"{1}\" without a key"),
                            panel.GetName(), name);
      }
    }
  }

  // Null if there is none.
  Ref<Image> Find(const std::string& key) {
    const auto [entry, isUnheardOf] = images.try_emplace(key);
    if (isUnheardOf && EnginePropUtils::Instance().IsEditor)
      LoggerHelper::Error(foundation::WithoutStack("{0} is not exist in panel"), key);
    return entry->second;
  }

 private:
  std::unordered_map<std::string, Ref<Image>> images;
};
}  // namespace

void hud::NumberSprites::Collect(const SceneObject& digits, const SceneObject& words) {
  constexpr int DigitPrefix = 7, WordPrefix = 8;  // characters before the key in the name of an image
  SpriteSource source;
  source.Take(digits, DigitPrefix);
  source.Take(words, WordPrefix);
  for (const AttackLook& look : GetAttackLooks()) {
    AttackSprites& found = sprites[&look];
    if (look.word) found.word = source.Find(ArtWord::Instance().*look.word);
    if (look.sign) found.sign = source.Find(ArtWord::Instance().*look.sign);
    if (look.digits == &ArtNumberType::NOTSHOW) continue;
    for (size_t digit = 0; digit < found.digits.size(); ++digit)
      found.digits[digit] = source.Find(fmt::format("{}{}", ArtNumberType::Instance().*look.digits, digit));
  }
}
