#include "platform/controls/input_field.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "platform/core/clock.h"
#include "platform/data/regex.h"
#include "platform/data/utf8.h"
#include "platform/scene/frame.h"
#include "platform/ui/pointers.h"
#include "platform/ui/quad.h"

namespace platform {
namespace {
constexpr float RoundingRoom = 0.01f;

struct ContentRule {
  ContentType type;
  // Whether the character may come between those two parts of the text.
  bool (*admits)(std::u32string_view before, char32_t character, std::u32string_view after);
  char32_t disguise = 0;  // shows in place of each character
};

bool AdmitsAll(std::u32string_view, char32_t, std::u32string_view) { return true; }

bool AdmitsInteger(std::u32string_view before, char32_t character, std::u32string_view after) {
  if (after.starts_with(U'-')) return false;
  return (character >= U'0' && character <= U'9') || (character == U'-' && before.empty());
}

bool AdmitsDecimal(std::u32string_view before, char32_t character, std::u32string_view after) {
  if (character != U'.') return AdmitsInteger(before, character, after);
  return !after.starts_with(U'-') && before.find(U'.') == before.npos && after.find(U'.') == after.npos;
}

bool AdmitsName(std::u32string_view, char32_t character, std::u32string_view) {
  static const Regex LetterOrDigit(R"([\p{L}\p{M}\p{Nd}])");
  return LetterOrDigit.IsMatch(ToUtf8(character));
}

constexpr ContentRule ContentRules[] = {
    {ContentType::Standard, AdmitsAll},       {ContentType::WholeNumber, AdmitsInteger},
    {ContentType::Decimal, AdmitsDecimal},    {ContentType::LettersAndDigits, AdmitsName},
    {ContentType::Password, AdmitsAll, U'*'},
};

// A layout may give a number that is no type.
const ContentRule& RuleOf(ContentType type) {
  const ContentRule* const rule = std::ranges::find(ContentRules, type, &ContentRule::type);
  return rule == std::end(ContentRules) ? ContentRules[0] : *rule;
}

// Where the caret stands before each character of the text, and after the last, once the label shows it.
std::vector<Rect> PlaceCarets(Label& label, std::u32string_view text) {
  std::string written;
  std::vector<size_t> places;
  for (size_t i = 0; i <= text.size(); ++i) {
    places.push_back(written.size());
    const bool beginsLine = i == 0 || text[i - 1] == U'\n', endsLine = i == text.size() || text[i] == U'\n';
    if (beginsLine && endsLine) written += ' ';  // which tells where the blank line lies
    if (i < text.size()) written += ToUtf8(text[i]);
  }
  label.SetText(written);

  const std::vector<Letter> letters = label.PlaceLetters();
  std::vector<Rect> carets;
  Rect behind;  // the last letter, or before the first
  if (!letters.empty()) behind = letters.front().cell, behind.width = 0;
  auto next = letters.begin();
  for (const size_t place : places) {
    const bool hasLetter = next != letters.end() && next->place == place;
    const Rect cell = hasLetter ? next++->cell : behind;
    carets.push_back({cell.x, cell.y, 0, cell.height});
    behind = {cell.x + cell.width, cell.y, 0, cell.height};
  }
  return carets;
}
}  // namespace

// Lies beside the label of the field that has the focus.
class InputField::Caret final : public Graphic {
 public:
  void StandAt(Rect value) {
    place = value;
    since = Clock::RealTime();
    SetVerticesDirty();
  }

 private:
  static constexpr float Width = 2;
  static constexpr double BlinkSeconds = 0.5;

  Geometry MakeShape() const override {
    const double seconds = Clock::RealTime() - since;
    if (std::fmod(seconds, 2 * BlinkSeconds) >= BlinkSeconds) return {};
    return MakeQuad({place.x - Width / 2, place.y, Width, place.height}, {0, 0, 1, 1}, GetColor());
  }

  Rect place;
  double since = 0;
};

std::string InputField::GetText() const { return ToUtf8(text); }

void InputField::SetText(std::string_view value) {
  std::u32string characters = ToCharacters(value);
  if (characters == text) return;
  text = std::move(characters);
  caret = std::min(caret, text.size());
  isChangeDue = true;
  Show();
  Report();
}

void InputField::SetContentType(ContentType value) {
  contentType = value;
  Show();
}

void InputField::OnEnabled() {
  Selectable::OnEnabled();
  Show();
}

void InputField::OnDisabled() {
  Selectable::OnDisabled();
  if (!hasFocus) return;
  if (Pointers::Instance().GetSelected() == GetOwner()) Pointers::Instance().Select(nullptr);
  OnFocusLost();  // which reaches only those that run
}

void InputField::OnFocused() {
  hasFocus = true;
  caret = text.size();
  Frame::At(FrameStep::Pointers).Add<&InputField::Write>(this);
  Show();
}

void InputField::OnFocusLost() {
  if (!std::exchange(hasFocus, false)) return;
  Frame::At(FrameStep::Pointers).Remove<&InputField::Write>(this);
  Show();
  isEndDue = true;
  Report();
}

void InputField::OnPressed(const Pointer& pointer) {
  Selectable::OnPressed(pointer);
  if (!hasFocus || !label || !pointer.IsPrimary()) return;
  const std::optional<Vector2> point =
      label->GetUiRect().ScreenToLocal(pointer.position, pointer.pressCamera);
  if (!point) return;
  const auto distance = [&](const Rect& place) {  // the nearest line first
    return std::pair(std::abs(place.y + place.height / 2 - point->y), std::abs(place.x - point->x));
  };
  caret = firstShown + (std::ranges::min_element(caretPlaces, {}, distance) - caretPlaces.begin());
  Show();
}

// In each frame while the field has the focus.
void InputField::Write() {
  if (!hasFocus) return;  // any more in this frame
  if (!IsInteractable()) return Pointers::Instance().Select(nullptr);
  const std::vector<Stroke>& strokes = Keyboard::Instance().GetStrokes();
  if (strokes.empty()) return;
  for (const Stroke& stroke : strokes) {
    if (const Key* const key = std::get_if<Key>(&stroke)) {
      Strike(*key);
    } else {
      Insert(std::get<char32_t>(stroke));
    }
    if (!hasFocus) return;
  }
  Show();
  Report();
}

void InputField::Strike(Key key) {
  if (key == Key::Enter) {
    if (lineType == LineType::Newline) return Insert(U'\n');
    return Pointers::Instance().Select(nullptr);
  }
  const bool erases = key == Key::Backspace || key == Key::Delete;
  if (!erases || !readOnly) isChangeDue |= EditedText::Strike(key);
}

void InputField::Insert(char32_t character) {
  const std::u32string_view all = text;
  const bool isFull = characterLimit > 0 && std::cmp_greater_equal(text.size(), characterLimit);
  if (readOnly || isFull) return;
  if (!RuleOf(contentType).admits(all.substr(0, caret), character, all.substr(caret))) return;
  EditedText::Insert(character);
  isChangeDue = true;
}

// What listeners cause while they are called is told after that, so that nobody hears an old text last.
void InputField::Report() {
  if (std::exchange(isReporting, true)) return;
  while (isChangeDue || isEndDue) {
    const std::string told = GetText();
    if (std::exchange(isChangeDue, false)) {
      Tell<std::string_view>(valueChanged, told);
    } else {
      isEndDue = false;
      editEnded.Raise(told);
    }
  }
  isReporting = false;
}

void InputField::Show() {
  if (GetOwner().IsTemplate()) return;  // its fields come in any order
  if (placeholder) placeholder->SetEnabled(text.empty());
  if (!label) return;
  const char32_t disguise = RuleOf(contentType).disguise;
  std::u32string written = disguise ? std::u32string(text.size(), disguise) : text;
  if (lineType == LineType::Single) std::ranges::replace(written, U'\n', U' ');
  ShowPart(written);
  ShowCaret();
}

void InputField::ShowPart(std::u32string_view written) {
  const bool isSingle = lineType == LineType::Single;
  label->SetObeysMarks(false);
  label->SetOverflowsWidth(isSingle);
  label->SetOverflowsHeight(true);

  const std::vector<Rect> places = PlaceCarets(*label, written);
  const Vector2 room = label->GetUiRect().GetRect().Size() + Vector2{RoundingRoom, RoundingRoom};
  const auto fits = [&](size_t begin, size_t end) {
    const Rect &first = places[begin], &last = places[end];
    return isSingle ? last.x - first.x <= room.x : first.y == last.y || first.Max().y - last.y <= room.y;
  };
  const auto beginsLine = [&](size_t place) { return place == 0 || places[place - 1].y != places[place].y; };

  const size_t goal = hasFocus ? caret : 0;
  size_t begin = std::min(firstShown, goal);
  while (begin < goal && !fits(begin, goal)) ++begin;
  while (begin > 0 && fits(begin - 1, written.size())) --begin;
  while (!isSingle && !beginsLine(begin)) --begin;
  size_t end = begin;
  while (end < written.size() && fits(begin, isSingle ? end + 1 : end)) ++end;
  if (end > begin && end < written.size() && written[end - 1] == U'\n') --end;

  const std::u32string_view shown = written.substr(begin, end - begin);
  firstShown = begin;
  if (hasFocus) caretPlaces = PlaceCarets(*label, shown);
  label->SetText(ToUtf8(shown));
}

void InputField::ShowCaret() {
  SceneObject& owner = label->GetOwner();
  if (hasFocus && !caretGraphic) {
    caretGraphic = owner.Get<Caret>();  // which a copy has from its source
    if (!caretGraphic) caretGraphic = owner.Add<Caret>();
    caretGraphic->takesHits = false;
  }
  if (!caretGraphic) return;
  caretGraphic->SetEnabled(hasFocus);
  caretGraphic->SetColor(label->GetColor());
  if (hasFocus) caretGraphic->StandAt(caretPlaces[caret - firstShown]);
}
}  // namespace platform
