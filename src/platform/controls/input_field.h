#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/controls/selectable.h"
#include "platform/core/event.h"
#include "platform/text/edited_text.h"
#include "platform/text/label.h"

namespace platform {
enum class LineType {
  Single,   // one line, which Enter ends
  Submit,   // as many lines as the text needs; Enter ends the edit
  Newline,  // the same, but Enter begins a new line
};

// What the player may write. A password shows as asterisks.
enum class ContentType { Standard, WholeNumber, Decimal, LettersAndDigits, Password };

// A text that the player writes, as long as the object has the focus: a tap gives it, and a tap elsewhere
// takes it away. So does Enter, and whatever keeps the field from answering.
class InputField : public Selectable, public FocusHandler, EditedText {
 public:
  // The limits are for the player: any text can be set.
  std::string GetText() const;
  void SetText(std::string_view value);

  ContentType GetContentType() const { return contentType; }
  void SetContentType(ContentType value);
  LineType lineType = LineType::Single;
  int32_t characterLimit = 0;  // 0 is none
  bool readOnly = false;

  // Shows as much of the text as its rectangle holds, while the player writes the part with the caret. It
  // obeys no marks, whatever it was told, and the field decides which lines it wraps.
  Ref<Label> label;
  // Shows while there is no text.
  Ref<Graphic> placeholder;

  // Both tell the text, `valueChanged` also the saved listeners. Who listens may change the text, move the
  // focus or destroy the field: everybody hears of the changes in their order, and then of the end.
  Event<std::string_view> valueChanged;
  Event<std::string_view> editEnded;

 protected:
  // A class that overrides these calls them, too.
  void OnEnabled() override;
  void OnDisabled() override;
  void OnResized() override { Show(); }
  void OnPressed(const Pointer& pointer) override;
  void OnFocused() override;
  void OnFocusLost() override;

 private:
  class Caret;

  void Write();
  void Strike(Key key);
  void Insert(char32_t character);
  void Report();

  void Show();
  void ShowPart(std::u32string_view written);
  void ShowCaret();

  ContentType contentType = ContentType::Standard;
  bool hasFocus = false;
  bool isChangeDue = false;  // to be told, as is the end
  bool isEndDue = false;
  bool isReporting = false;

  size_t firstShown = 0;          // by the label
  std::vector<Rect> caretPlaces;  // before each character that shows, and after the last
  Ref<Caret> caretGraphic;
};
}  // namespace platform
