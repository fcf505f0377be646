#include "ui/controls/text_wrapper.h"

using namespace platform;

void TextWrapper::SetGameStyle(const Component& styleObject) {
  custom = false;
  ui::TakeLook(*this, ui::AsStyleFor(*this, styleObject),
               {"gameStyle", "style", "fontSize", "lineSpacing", "obeysMarks", "alignment", "overflowsWidth",
                "overflowsHeight", "bestFit", "color", "takesHits"});
}

void TextWrapper::OnCreated() {
  SparselyRebuilt::OnCreated();
  ui::Translate(*this, langId);
}

void TextWrapper::OnEnabled() {
  SparselyRebuilt::OnEnabled();
  if (!GetFont() && !fontKey.empty()) SetFont(GetFont(fontKey).As<Font>());
}
