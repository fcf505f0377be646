#include "tools/content_builder/shape.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <utility>
#include <vector>

#include "foundation/text/json_text.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/data/json.h"
#include "tools/content_builder/solid.h"

namespace builder {
namespace {
using namespace platform;

constexpr std::string_view Left = "_left", Right = "_right";
constexpr std::string_view Like = "like ";

struct Palette {
  std::map<std::string, Color, std::less<>> colors;
};

// What a line says.
struct Line {
  std::string text;
  std::string bone;  // empty if it makes none
  std::string on;    // likewise
  Vector3 position, angles;
  std::string solid;  // likewise
  std::vector<float> sizes;
  std::optional<Color> color;
};

// How many numbers a word takes: one count or the other.
struct Word {
  std::string_view name;
  size_t few, many;
};
constexpr Word Words[] = {{"at", 3, 3}, {"turn", 1, 3}, {"box", 3, 4}, {"ball", 3, 3}, {"cone", 3, 4}};

// False for a word that shapes don't know. Raises if it takes another count of numbers.
bool Takes(std::string_view word, size_t count) {
  const auto* known = std::ranges::find(Words, word, &Word::name);
  const bool isColor = Singleton<Palette>().colors.contains(word);
  if (known == std::end(Words) && !isColor && word != "lathe") return false;
  const bool fits = word == "lathe" ? count >= 4 && count % 2 == 0
                    : isColor       ? count == 0
                                    : count == known->few || count == known->many;
  if (!fits) throw Error("\"{}\" does not take {} numbers", word, count);
  return true;
}

void ReadPhrase(std::string_view word, std::vector<float> numbers, bool isFirst, Line& line) {
  if (!Takes(word, numbers.size())) {
    if (!isFirst || !numbers.empty()) throw Error("\"{}\" is neither a word of shapes nor a colour", word);
    line.bone = word;
  } else if (word == "at") {
    line.position = {numbers[0], numbers[1], numbers[2]};
  } else if (word == "turn") {
    line.angles =
        numbers.size() == 1 ? Vector3{numbers[0], 0, 0} : Vector3{numbers[0], numbers[1], numbers[2]};
  } else if (numbers.empty() && !line.color) {
    line.color = Singleton<Palette>().colors.find(word)->second;
  } else if (!numbers.empty() && line.solid.empty()) {
    line.solid = word;
    line.sizes = std::move(numbers);
  } else {
    throw Error("{} is too much: a line has one solid and one colour", word);
  }
}

// Names the line in whatever it raises.
template <class Use> auto WithLine(const std::string& text, const Use& use) try {
  return use();
} catch (const Error& error) {
  throw Error("\"{}\": {}", text, error.what());
}

Line ReadLine(const std::string& text) {
  std::vector<std::string_view> words = foundation::Split(text, ' ');
  std::erase(words, "");
  Line line;
  line.text = text;
  for (size_t i = 0; i < words.size();) {
    const std::string_view word = words[i];
    const bool isFirst = i++ == 0;
    if (word == "on") {
      if (i == words.size()) throw Error("no bone stands after \"on\"");
      line.on = words[i++];
      continue;
    }
    std::vector<float> numbers;
    for (; i < words.size(); ++i) {
      const std::optional<float> number = foundation::TryParseNumber<float>(words[i]);
      if (!number) break;
      numbers.push_back(*number);
    }
    ReadPhrase(word, std::move(numbers), isFirst, line);
  }
  if (line.solid.empty() != !line.color) throw Error("a line needs a solid and a colour");
  if (line.solid.empty() && line.bone.empty()) throw Error("a line needs a solid or a bone");
  return line;
}

// The lines of a node's shape, those that it takes over included.
void ReadShape(const Map& node, const Nodes& nodes, std::vector<Line>& lines) {
  constexpr size_t Many = 10'000;
  const Value* shape = node.Find("shape");
  const List* texts = shape ? shape->GetIf<List>() : nullptr;
  if (!texts) throw Error("a shape is a list of lines");
  for (const Value& item : *texts) {
    const auto text = item.As<std::string>();
    WithLine(text, [&] {
      if (lines.size() > Many) throw Error("this shape has no end");
      if (!text.starts_with(Like)) {
        lines.push_back(ReadLine(text));
      } else if (nodes) {
        ReadShape(nodes(std::string_view(text).substr(Like.size())), nodes, lines);
      } else {
        throw Error("only assets can be like each other");
      }
    });
  }
}

std::vector<Line> ReadShape(const Map& node, const Nodes& nodes) {
  std::vector<Line> lines;
  ReadShape(node, nodes, lines);
  return lines;
}

bool HasBones(const std::vector<Line>& lines) {
  return std::ranges::any_of(lines, [](const Line& line) { return !line.bone.empty() || !line.on.empty(); });
}

std::string MirroredName(const std::string& name) { return foundation::ReplaceAll(name, Left, Right); }
Vector3 MirroredAngles(Vector3 angles) { return {angles.x, -angles.y, -angles.z}; }
Vector3 MirroredPosition(Vector3 position) { return {-position.x, position.y, position.z}; }
List ToList(Vector3 vector) { return {vector.x, vector.y, vector.z}; }

// The bones of a template. The first is the template itself, which has no name.
class Bones {
 public:
  struct Bone {
    std::string name;
    size_t parent;
    Vector3 position, angles;
    std::string path = {};
    std::optional<size_t> twin = {};  // its mirror image, if it has one
  };

  size_t Find(const std::string& name) const {
    const auto bone = std::ranges::find(all, name, &Bone::name);
    if (bone == all.end()) throw Error("there is no bone \"{}\"", name);
    return bone - all.begin();
  }
  const Bone& Get(size_t index) const { return all[index]; }

  // Shapes that are like one another may bring the same bone again.
  size_t Add(const Line& line) {
    const size_t parent = Find(line.on);
    const bool isLeft = line.bone.find(Left) != line.bone.npos;
    if (all[parent].twin && !isLeft)
      throw Error("\"{}\" hangs on {}, so its name needs \"_left\"", line.bone, line.on);
    const size_t bone = Take({line.bone, parent, line.position, line.angles});
    if (isLeft) {
      const size_t twinParent = all[parent].twin.value_or(parent);
      all[bone].twin = Take({MirroredName(line.bone), twinParent, MirroredPosition(line.position),
                             MirroredAngles(line.angles)});
    }
    return bone;
  }

  // As nodes, each with those that hang on it.
  List Describe(size_t parent = 0) const {
    List nodes;
    for (size_t i = 1; i < all.size(); ++i) {
      const Bone& bone = all[i];
      if (bone.parent != parent) continue;
      Map placement{{"position", ToList(bone.position)}};
      if (bone.angles != Vector3::Zero) placement.Set("angles", ToList(bone.angles));
      Map node{{"name", bone.name}, {"placement", placement}};
      if (const List below = Describe(i); !below.empty()) node.Set("children", below);
      nodes.push_back(node);
    }
    return nodes;
  }

 private:
  size_t Take(Bone bone) {
    const auto known = std::ranges::find(all, bone.name, &Bone::name);
    if (known != all.end()) {
      if (known->parent != bone.parent || known->position != bone.position || known->angles != bone.angles)
        throw Error("there is another bone \"{}\"", bone.name);
      return known - all.begin();
    }
    const std::string& above = all[bone.parent].path;
    bone.path = above.empty() ? bone.name : above + '/' + bone.name;
    all.push_back(std::move(bone));
    return all.size() - 1;
  }

  std::vector<Bone> all{{"", 0, {}, {}}};
};

// Turns the shapes of one description into meshes.
class Sculptor {
 public:
  explicit Sculptor(const Nodes& nodes) : nodes(nodes) {}

  Map Build(const Map& root) {
    Map built = BuildNode(root);
    if (List skeleton = bones.Describe(); !skeleton.empty()) {
      const Value* children = built.Find("children");
      List all = children ? children->As<List>() : List();
      std::ranges::move(skeleton, std::back_inserter(all));
      built.Set("children", all);
    }
    return built;
  }

 private:
  Map BuildNode(const Map& source) {
    Map node = source.Contains("like") ? Follow(source) : source;
    const bool hasShape = node.Contains("shape");
    if (hasShape) {
      const Value *name = node.Find("name"), *components = node.Find("components");
      const List others = components ? components->As<List>() : List();
      node.Set("components", WithRenderer(others, MakeFields(node, name ? name->As<std::string>() : "")));
      node.Remove("shape");
    }
    if (const Value* children = node.Find("children"); children && children->GetIf<List>()) {
      List built;
      for (const Value& child : *children->GetIf<List>()) {
        const Map* members = child.GetIf<Map>();
        built.push_back(members ? Value(BuildNode(*members)) : child);
      }
      node.Set("children", built);
    }
    return node;
  }

  // What the renderer of a shape needs: the mesh, and its bones.
  Map MakeFields(const Map& node, const std::string& name) {
    std::map<size_t, Geometry> parts;  // by their bones
    const std::vector<Line> lines = ReadShape(node, nodes);
    const bool followsBones = HasBones(lines);
    for (const Line& line : lines) WithLine(line.text, [&] { AddLine(line, parts); });
    std::vector<Geometry> all;
    List paths;
    for (auto& [bone, part] : parts) {
      all.push_back(std::move(part));
      paths.push_back(bones.Get(bone).path);
    }
    if (all.empty()) all.emplace_back();
    Map mesh{{"name", name}};
    for (const auto& [member, value] : DescribeMesh(all, followsBones)) mesh.Set(member, value);
    Map fields{{"mesh", mesh}};
    if (followsBones && !paths.empty()) {
      fields.Set("rootBone", paths.front());
      fields.Set("bones", paths);
    }
    return fields;
  }

  void AddLine(const Line& line, std::map<size_t, Geometry>& parts) {
    const size_t bone = line.bone.empty() ? bones.Find(line.on) : bones.Add(line);
    if (line.solid.empty()) return;
    const Matrix place =
        line.bone.empty() ? Matrix::Compose(line.position, Quaternion::FromEuler(line.angles), Vector3::One)
                          : Matrix();
    const Geometry solid = MakeSolid(line.solid, line.sizes, place, *line.color);
    Append(solid, parts[bone]);
    if (const std::optional<size_t> twin = bones.Get(bone).twin) Append(Mirrored(solid), parts[*twin]);
  }

  static void Append(const Geometry& solid, Geometry& part) {
    const auto first = static_cast<uint32_t>(part.vertices.size());
    std::ranges::copy(solid.vertices, std::back_inserter(part.vertices));
    for (const auto& [a, b, c] : solid.triangles) part.triangles.push_back({first + a, first + b, first + c});
  }

  // With the members of the template, but for those that the node has itself. It names the meshes there.
  Map Follow(const Map& node) const {
    const auto path = node.Find("like")->As<std::string>();
    if (!nodes) throw Error("only what lies among the assets can be like {}", path);
    Map whole = WithMeshesOf(nodes(path), path);
    for (const auto& [member, value] : node) {
      if (member == "like") continue;
      const Value* children = member == "children" ? whole.Find(member) : nullptr;
      List both = children ? children->As<List>() : List();
      if (children) std::ranges::copy(value.As<List>(), std::back_inserter(both));
      whole.Set(member, children ? Value(both) : value);
    }
    return whole;
  }
  Map WithMeshesOf(const Map& model, const std::string& path) const {
    Map node = model;
    if (node.Contains("like")) return WithMeshesOf(Follow(node), path);
    if (node.Contains("shape")) {
      if (HasBones(ReadShape(node, nodes))) throw Error("{} has bones: let the client load it", path);
      const Value* components = node.Find("components");
      node.Set("components", WithRenderer(components ? components->As<List>() : List(), Map{{"mesh", path}}));
      node.Remove("shape");
    }
    if (const Value* children = model.Find("children")) {
      List built;
      for (const Value& child : children->As<List>()) {
        const Map members = child.As<Map>();
        const Value* name = members.Find("name");
        built.push_back(WithMeshesOf(members, path + '/' + (name ? name->As<std::string>() : "")));
      }
      node.Set("children", built);
    }
    return node;
  }

  // The renderer comes first, unless there is one.
  static List WithRenderer(List components, const Map& fields) {
    const auto isRenderer = [](const Value& component) {
      const Map* members = component.GetIf<Map>();
      const Value* type = members ? members->Find("type") : nullptr;
      return type && (*type == Value("MeshRenderer") || *type == Value("SkinnedMeshRenderer"));
    };
    const char* type = fields.Contains("bones") ? "SkinnedMeshRenderer" : "MeshRenderer";
    auto renderer = std::ranges::find_if(components, isRenderer);
    if (renderer == components.end()) renderer = components.insert(components.begin(), Map{{"type", type}});
    Map members = renderer->As<Map>();
    if (fields.Contains("bones") && *members.Find("type") != Value(type))
      throw Error("a shape with bones needs a {}", type);
    Map all = members.Contains("fields") ? members.Find("fields")->As<Map>() : Map();
    for (const auto& [field, value] : fields) all.Set(field, value);
    all.Add("sharedMaterials", List{Map{{"shader", "Model"}}});
    members.Set("fields", all);
    *renderer = members;
    return components;
  }

  const Nodes& nodes;
  Bones bones;
};

// "line 3: ", if the error quotes a line of the source.
std::string PlaceOf(std::string_view complaint, std::string_view source) {
  if (!complaint.starts_with('"')) return "";
  const size_t place = source.find(complaint.substr(0, complaint.find('"', 1) + 1));
  if (place == source.npos) return "";
  return fmt::format("line {}: ", 1 + std::ranges::count(source.substr(0, place), '\n'));
}
}  // namespace

void UsePalette(const std::string& json) {
  auto& colors = Singleton<Palette>().colors;
  colors.clear();
  for (const auto& [name, text] : ParseJson(json).As<Map>()) {
    if (!Color::Parse(text.As<std::string>(), colors[name])) throw Error("{} is no colour", name);
  }
}

Color PaletteColor(std::string_view name) {
  const auto& colors = Singleton<Palette>().colors;
  const auto color = colors.find(name);
  if (color == colors.end()) throw Error("the palette has no colour \"{}\"", name);
  return color->second;
}

bool HasBones(const Map& node, const Nodes& nodes) { return HasBones(ReadShape(node, nodes)); }

std::string WithMeshes(const std::string& description, const Nodes& nodes) try {
  const auto mentions = [&](const char* member) { return description.find(member) != description.npos; };
  if (!mentions("\"shape\"") && !mentions("\"like\"")) return description;
  return foundation::JsonText(Sculptor(nodes).Build(ParseJson(description).As<Map>()));
} catch (const Error& error) {
  throw Error("{}{}", PlaceOf(error.what(), description), error.what());
}
}  // namespace builder
