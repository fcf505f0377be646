#pragma once

#include <algorithm>
#include <optional>
#include <string_view>

#include "platform/text/letter.h"
#include "platform/text/sprite_asset.h"

namespace platform {
// Which marks a text may have.
struct KnownMarks {
  bool areObeyed = true;
  bool areRich = false;  // also links and pictures
  Ref<SpriteAsset> pictures{};
};

// Turns a text into letters and obeys its marks:
//
//   <color=#FFD24A>, <color=red>, <size=28>, <b>, <i>, each up to an end like </color> or to that of the text
//   <quad name=smile size=20 width=1 />, room for a picture that somebody else draws: so high, and so many
//     times as wide
//   <link="rules">tap here</link> and <sprite name="Coin">, if the text is rich
//
// A mark that is unknown, cut short or has a bad value, a link inside a link, and an end that does not belong
// to the last open mark are read as letters. So are sizes beyond all sense: players write texts, too.
class LetterReader {
 public:
  // The sizes in marks are multiplied by `zoom`.
  LetterReader(std::string_view text, const KnownMarks& marks, float zoom = 1)
      : text(text), rest(text), marks(marks), zoom(zoom) {}

  // Shows each letter to `see`, line breaks too, with the size of its cell but not yet its place. `look` is
  // how letters look without marks.
  template <class Function> void Read(const Letter& look, const Function& see) { ReadInside({}, look, see); }

  // While a letter is shown: its bytes, and the id of its link.
  std::string_view GetBytes(const Letter& letter) const {
    return text.substr(letter.place, GetPlace() - letter.place);
  }
  std::string_view GetLinkId() const { return linkId; }
  // The name in the mark of a room, which begins there in the text.
  static std::string_view GetRoomName(std::string_view text, size_t place);

 private:
  static constexpr int DeepestMark = 64;  // so that a damaged text can't exhaust the stack

  // Up to that end of a mark, or to the end of the text.
  template <class Function>
  void ReadInside(std::string_view end, const Letter& look, const Function& see, int depth = 0) {
    Letter letter = look;
    while (!rest.empty()) {
      letter.place = GetPlace();
      const bool mayBeMark = rest.front() == '<' && marks.areObeyed;
      if (mayBeMark && !end.empty() && rest.starts_with(end)) return rest.remove_prefix(end.size());
      if (mayBeMark && depth < DeepestMark && ReadMark(letter, see, depth)) continue;
      letter.character = TakeCharacter();
      letter.cell.width = letter.cell.height / (letter.character < Letter::FirstWide ? 2 : 1);
      Show(letter, see);
    }
  }

  // False if none stands here.
  template <class Function> bool ReadMark(Letter look, const Function& see, int depth) {
    const std::optional<std::string_view> end = TakeMark(look);
    if (!end) return false;
    end->empty() ? Show(look, see) : ReadInside(*end, look, see, depth + 1);
    return true;
  }

  template <class Function> void Show(const Letter& letter, const Function& see) {
    linkCount = std::max(linkCount, letter.link + 1);
    see(letter);
  }

  size_t GetPlace() const { return text.size() - rest.size(); }

  char32_t TakeCharacter() {
    const uint8_t first = rest.front();
    if (first >= 0x80) return TakeLongCharacter();
    rest.remove_prefix(1);
    return first;
  }
  char32_t TakeLongCharacter();
  // Passes the mark that stands here, and changes `look` as it says. Gives the end that belongs to it, which
  // is empty for a picture, and nothing if there is no mark.
  std::optional<std::string_view> TakeMark(Letter& look);

  const std::string_view text;
  std::string_view rest;
  const KnownMarks marks;
  const float zoom;
  int32_t linkCount = 0;  // of those that have letters
  std::string_view linkId;
};
}  // namespace platform
