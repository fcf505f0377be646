#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/controls/selectable.h"
#include "platform/text/label.h"
#include "platform/ui/image.h"

namespace platform {
struct DropdownOption {
  std::string text;
  Ref<Sprite> image;
};

// Shows one of several options. A click opens the list of all, in which another one can be chosen.
class Dropdown : public Selectable, public ClickHandler {
 public:
  const std::vector<DropdownOption>& GetOptions() const { return options; }
  // The value becomes one of them.
  void SetOptions(std::vector<DropdownOption> all);

  // The number of the chosen option, from 0.
  int32_t GetValue() const { return value; }
  void SetValue(int32_t number);

  // They show the chosen option. Either may be null, as may those of the list.
  Ref<Label> caption;
  Ref<Image> captionImage;

  // Opens the list over everything else. A choice closes it, and so does a tap beside it. Raises if the list
  // has no toggle.
  void Show();
  void Hide();

  // An inactive object, of which the open list is a copy. Its first toggle takes an option, and is repeated
  // downward; the label and the image lie on that or below.
  Ref<SceneObject> list;
  Ref<Label> itemLabel;
  Ref<Image> itemImage;

  Event<int32_t> valueChanged;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnClicked(const Pointer& pointer) override;
  void FinishCopy(const Component& source) override;

 private:
  int32_t Limit(int32_t number) const;
  void ShowCaption() const;
  void FillList(SceneObject& open);
  void FillItem(SceneObject& item, int32_t number);

  std::vector<DropdownOption> options;
  int32_t value = 0;
  Ref<SceneObject> openList;  // with all that closes it
};
}  // namespace platform
