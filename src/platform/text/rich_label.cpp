#include "platform/text/rich_label.h"

#include <algorithm>
#include <utility>

namespace platform {
void RichLabel::SetFontAsset(Ref<FontAsset> value) {
  if (std::exchange(fontAsset, value) != value) SetAllDirty();
}

void RichLabel::SetSpriteAsset(Ref<SpriteAsset> value) {
  if (std::exchange(spriteAsset, value) != value) SetShapeDirty();
}

std::vector<TextLink> RichLabel::GetLinks() const {
  std::vector<TextLink> links;
  LetterReader reader(GetText(), GetKnownMarks());
  reader.Read({}, [&](const Letter& letter) {
    if (letter.link < 0) return;
    if (static_cast<size_t>(letter.link) == links.size())
      links.push_back({std::string(reader.GetLinkId()), ""});
    if (!letter.picture && !letter.isRoom) links.back().text += reader.GetBytes(letter);
  });
  return links;
}

int32_t RichLabel::FindLink(Vector2 pixel, Ref<Camera> camera) const {
  const std::optional<Vector2> point = GetUiRect().ScreenToLocal(pixel, camera);
  if (!point) return -1;
  const std::vector<Letter> letters = PlaceLetters();
  const auto hit = std::ranges::find_if(
      letters, [&](const Letter& letter) { return letter.link >= 0 && letter.cell.Contains(*point); });
  return hit == letters.end() ? -1 : hit->link;
}
}  // namespace platform
