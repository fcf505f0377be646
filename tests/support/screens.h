#pragma once

#include <string>
#include <string_view>

// The two screens of start-up as a player meets them, whichever class drives them just now. The texts of a
// screen that is not shown are empty.
namespace test {
struct Dialog {
  static bool IsShown();
  static std::string Message();
  // Fails the test unless a button with this text is shown.
  static void Press(std::string_view buttonText);
};

struct LoadingScreen {
  static bool IsShown();
  // The text beside the bar: "30%".
  static std::string Percentage();
  static std::string Tip();
  static std::string FloatTip();
  // Fails the test unless the button is shown.
  static void PressReset();
};
}  // namespace test
