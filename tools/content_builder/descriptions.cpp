/*
 * Writes the JSON texts that describe materials and controllers, which the client reads in place
 * of stored objects. Both kinds name their parts through References, which turns asset paths into
 * what the client looks up. A material's members are matched against the description of its
 * shader, so the shaders must be in the index before. Each property becomes a flat list that
 * begins with its kind and its name.
 */
#include "tools/content_builder/descriptions.h"

#include <algorithm>
#include <array>

#include "foundation/text/json_text.h"
#include "platform/core/error.h"
#include "tools/content_builder/members.h"
#include "tools/content_builder/shape.h"
#include "tools/content_builder/text_ids.h"

namespace builder {
namespace {
using namespace platform;
using foundation::JsonText;

constexpr std::string_view MaterialId = "171";
constexpr std::string_view ControllerId = "172";

const Value& Get(const Map& members, std::string_view name) {
  if (const Value* member = members.Find(name)) return *member;
  throw Error("it has no \"{}\"", name);
}

// The client reads every value as a text.
List FourNumbers(const Value& value) {
  // Each number is turned into a text by itself, so 1, 1, 1, 1 gives four strings and not one
  // list. A count other than four raises.
  List texts;
  for (const Value& number : value.As<List>()) texts.push_back(JsonText(number.As<double>()));
  if (texts.size() != 4) throw Error("it takes four numbers, not {}", texts.size());
  return texts;
}

List Number(const Value& value, References&) { return {JsonText(value.As<double>())}; }

List Vector(const Value& value, References&) { return FourNumbers(value); }

List PaletteOrNumbers(const Value& value, References&) {
  // A text is a name from the palette; anything else has to be a list of four numbers.
  const std::string* name = value.GetIf<std::string>();
  if (!name) return FourNumbers(value);
  const auto [r, g, b, a] = PaletteColor(*name);
  return {JsonText(r), JsonText(g), JsonText(b), JsonText(a)};
}

List Texture(const Value& value, References& references) {
  // The numbers behind the path are the same for every texture. A material cannot set them.
  return {references.To(value.As<std::string>(), ".png"), "0", "0", "1", "1"};
}

struct PropertyKind {
  std::string_view list;  // in which a shader's description has those of this kind
  std::string_view name;
  List (*texts)(const Value& value, References& references);
};
constexpr PropertyKind PropertyKinds[] = {
    {"floats", "Float", Number},
    {"colors", "Color", PaletteOrNumbers},
    {"vectors", "Vector", Vector},
    {"textures", "TexEnv", Texture},
};

// A shader may give its properties as an object with defaults or as a bare list of names. Both
// forms count, and a list that is left out has none.
bool Lists(const Map& shader, std::string_view list, std::string_view property) {
  const Value* properties = shader.Find(list);
  if (!properties) return false;
  if (const Map* withDefaults = properties->GetIf<Map>()) return withDefaults->Contains(property);
  return std::ranges::count(properties->As<List>(), Value(property)) > 0;
}

List DescribeProperty(std::string_view name, const Value& value, const Map& shader, References& references) {
  // The shader decides the kind, not the form of the value. Were a name in two lists, the earlier
  // row of the table would count.
  const auto* kind = std::ranges::find_if(
      PropertyKinds, [&](const PropertyKind& known) { return Lists(shader, known.list, name); });
  if (kind == std::end(PropertyKinds)) throw Error("the shader has no such property");
  // "_Color" with a palette name gives "Color", "_Color" and then four texts.
  List entry{kind->name, name};
  std::ranges::copy(kind->texts(value, references), std::back_inserter(entry));
  return entry;
}

List DescribeMember(const std::string& name, const Value& value, const Map& shader,
                    References& references) try {
  // These two names are taken before the shader is asked, so a shader's property cannot be called
  // "renderQueue" or "keywords".
  if (name == "renderQueue") return {"RQ", JsonText(value.As<int32_t>())};
  if (name != "keywords") return DescribeProperty(name, value, shader, references);
  // Keywords belong to no property, so the place of the name stays empty to keep the form of the
  // entries.
  List entry{"Keywords", ""};
  std::ranges::copy(value.As<List>(), std::back_inserter(entry));
  return entry;
} catch (const Error& error) {
  // Puts the member's name before the message, since the functions above do not know it.
  throw Error("\"{}\": {}", name, error.what());
}
}  // namespace

std::string DescribeMaterial(const Map& members, References& references) {
  const auto shader = Get(members, "shader").As<std::string>();
  const std::string shaderPath = references.ToShader(shader);
  List properties;
  for (const auto& [name, value] : members) {
    // The shader has its own place in the description and is no property.
    if (name == "shader") continue;
    properties.push_back(DescribeMember(name, value, references.DescriptionOf(shader), references));
  }
  return JsonText(Map{{references.Text(DescribedKindId), references.Text(MaterialId)},
                      {"shader", shaderPath},
                      {"propertyList", properties}});
}

std::string DescribeController(const Map& members, References& references) {
  constexpr std::array Known = {Member::Of<std::string>("controller"),
                                Member::Of<OrderedMap<std::string, std::string>>("clips")};
  CheckMembers(members, Known, "a controller");
  // Get raises if "clips" is left out, so even a controller that replaces nothing has to say so
  // with an empty object.
  const auto replaced = Get(members, "clips").As<Map>();
  const std::string base = references.ToController(Get(members, "controller").As<std::string>(), replaced);
  List clips;
  // Each pair has the name of a clip in the base controller and the clip that takes its place.
  for (const auto& [name, clip] : replaced)
    clips.push_back(List{name, references.To(clip.As<std::string>(), ".anim")});
  return JsonText(Map{{references.Text(DescribedKindId), references.Text(ControllerId)},
                      {"controller", base},
                      {"clipKeys", clips}});
}
}  // namespace builder
