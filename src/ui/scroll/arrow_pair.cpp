#include "ui/scroll/arrow_pair.h"

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"

using namespace platform;

namespace {
struct ArrowNames : foundation::Names<ArrowNames> {
  const std::string Image_arrowNext = Text(20206);
  const std::string Image_arrowPrev = Text(20207);
};

void SetAlpha(Image& image, Color color, bool isShown) {
  color.a = isShown ? 1 : 0;
  image.SetColor(color);
}
}  // namespace

void ui::ArrowPair::OnCreated() {
  const auto find = [this](const std::string& path) {
    const Ref<Image> image = GetChildComponent<Image>(path);
    if (!image) LoggerHelper::Error(foundation::WithoutStack("{0} has no image {1}"), Describe(), path);
    return image;
  };
  nextImage = find(ArrowNames::Instance().Image_arrowNext);
  prevImage = find(ArrowNames::Instance().Image_arrowPrev);
}

void ui::ArrowPair::Show(bool previous, bool next) const {
  if (!prevImage || !nextImage) return;
  const Color color = prevImage->GetColor();
  SetAlpha(*prevImage, color, previous);
  SetAlpha(*nextImage, next ? color : nextImage->GetColor(), next);
}
