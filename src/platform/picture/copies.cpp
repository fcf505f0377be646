#include "platform/picture/copies.h"

#include <fmt/ranges.h>

#include <set>

#include "platform/picture/painting.h"

namespace platform {
namespace {
class Search {
 public:
  void Visit(const std::vector<Pass>& passes, int width, int height) {
    for (const Pass& pass : passes) {
      for (const Draw& draw : pass.draws) {
        for (const std::string& name : draw.values.ListStored()) Visit(draw.values.GetStill(name));
      }
      if (pass.IsSquare()) found.push_back({width, height, pass.draws.front()});
    }
  }

  std::vector<CopyStep> found;

 private:
  void Visit(const std::shared_ptr<Still>& still) {
    const Painting* painting = Painting::Of(still);
    if (!painting || !seen.insert(still.get()).second) return;
    Visit(painting->GetBefore());
    Visit(painting->GetPasses(), painting->width, painting->height);
  }

  std::set<const Still*> seen;
};
}  // namespace

std::string CopyStep::ToText(const CopyStep* before) const {
  std::string text = fmt::format("{} x {}: ", width, height);
  text += draw.shader ? fmt::format("{} {}", draw.shader->name, draw.shaderPass) : "plain";
  const bool isNew = !before || before->draw.shader != draw.shader;
  const std::vector<std::string> keywords = draw.keywords.ListOn();
  if (!keywords.empty() && (isNew || before->draw.keywords.ListOn() != keywords))
    text += fmt::format(", {}", fmt::join(keywords, " "));
  for (const std::string& name : draw.values.ListStored()) {
    const std::string value = draw.values.ToText(name);
    const ShaderValues* known =
        isNew ? (draw.shader ? &draw.shader->GetProperties() : nullptr) : &before->draw.values;
    if (!known || known->ToText(name) != value) text += fmt::format(", {} {}", name, value);
  }
  return text;
}

std::vector<CopyStep> ListCopies(const std::vector<Pass>& passes, int width, int height) {
  Search search;
  search.Visit(passes, width, height);
  return std::move(search.found);
}
}  // namespace platform
