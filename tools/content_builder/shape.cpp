/*
 * Turns a description of a template, a tree of nodes with shapes written as lines, into one whose
 * renderers have finished meshes. Nodes that are like another template are first merged with it,
 * and refer to its meshes by path instead of building them again. Shapes then become solids,
 * grouped by the bone they hang on, while all bones of the template gather in one shared list.
 * Only when the whole tree is built are the bones added to it as nodes, and layers handed down
 * from parents to children.
 */
#include "tools/content_builder/shape.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "tools/content_builder/shape_line.h"
#include "tools/content_builder/solid.h"

namespace builder {
namespace {
using namespace platform;

// The member of a node that is like a template: the path of the mesh there.
constexpr std::string_view SharedMesh = "mesh";

// Empty if it has none.
std::string TextIn(const Map& node, std::string_view member) {
  const Value* text = node.Find(member);
  return text ? text->As<std::string>() : "";
}
List ListIn(const Map& node, std::string_view member) {
  const Value* items = node.Find(member);
  return items ? items->As<List>() : List();
}

void AddChildren(Map& node, const List& added) {
  List children = ListIn(node, "children");
  std::ranges::copy(added, std::back_inserter(children));
  // An empty list isn't stored, so a node without children doesn't get the member.
  if (!children.empty()) node.Set("children", children);
}

template <class Change> void ChangeChildren(Map& node, const Change& change) {
  List changed;
  for (const Value& child : ListIn(node, "children")) changed.push_back(change(child.As<Map>()));
  if (!changed.empty()) node.Set("children", changed);
}

// What has no layer of its own is on that of its parent.
Map WithSharedLayers(Map node) {
  const Value* layer = node.Find("layer");
  ChangeChildren(node, [&](Map child) {
    // Added before the child's own children are visited, so a layer reaches all levels below until
    // a node has one of its own.
    if (layer) child.Add("layer", *layer);
    return WithSharedLayers(std::move(child));
  });
  return node;
}

// Takes the fields into the node's renderer, or into a new one, which comes first.
void PutIntoRenderer(Map& node, const Map& fields) {
  const std::string type = fields.Contains("bones") ? "SkinnedMeshRenderer" : "MeshRenderer";
  const auto typeOf = [](const Value& component) { return TextIn(component.As<Map>(), "type"); };
  List components = ListIn(node, "components");
  auto renderer = std::ranges::find_if(components, [&](const Value& component) {
    return typeOf(component) == "MeshRenderer" || typeOf(component) == "SkinnedMeshRenderer";
  });
  if (renderer == components.end()) renderer = components.insert(components.begin(), Map{{"type", type}});
  // A renderer that is already there keeps its type, so a plain one can't take a shape with bones.
  if (fields.Contains("bones") && typeOf(*renderer) != type)
    throw Error("a shape with bones needs a {}", type);

  Map members = renderer->As<Map>();
  Map all = members.Contains("fields") ? members.Find("fields")->As<Map>() : Map();
  // The given fields replace those of the same name, and the renderer's other fields stay. The
  // material is only a default for a renderer that names none.
  for (const auto& [field, value] : fields) all.Set(field, value);
  all.Add("sharedMaterials", List{Map{{"shader", "Model"}}});
  members.Set("fields", all);
  *renderer = members;
  node.Set("components", components);
}

List ToList(Vector3 vector) { return {vector.x, vector.y, vector.z}; }

// The bones of a template. The first is the template itself, which has no name.
class Bones {
 public:
  struct Bone {
    std::string name;
    // An index into the list of bones. A parent is always added before what hangs on it.
    size_t parent;
    Vector3 position, angles;
    std::string path = {};
    std::optional<size_t> twin = {};  // its mirror image, if it has one
  };

  // An empty name finds the first bone, so what hangs on nothing in particular hangs on the
  // template.
  size_t Find(const std::string& name) const {
    const auto bone = std::ranges::find(all, name, &Bone::name);
    if (bone == all.end()) throw Error("there is no bone \"{}\"", name);
    return bone - all.begin();
  }
  const Bone& Get(size_t index) const { return all[index]; }
  bool Contain(const std::string& name) const {
    return !name.empty() && std::ranges::count(all, name, &Bone::name) > 0;
  }

  // Shapes that are like one another may bring the same bone again.
  size_t Add(const ShapeLine& line) {
    // The twin hangs on the twin of the parent or, if the parent has none, on the same parent, as
    // two arms do on one chest.
    const size_t parent = Find(line.on), twinParent = all[parent].twin.value_or(parent);
    const Vector3 position = line.position, angles = line.angles;
    const std::string twin = MirroredName(line.bone);
    const size_t bone = Take({line.bone, parent, position, angles});
    // Mirrors across the plane x = 0: a bone at x = 1 with the angles 10, 20, 30 gets a twin at x
    // = -1 with 10, -20, -30. The right side of the assignment runs first, so all[bone] is looked
    // up only after Take may have moved the list.
    if (twin != line.bone) {
      all[bone].twin =
          Take({twin, twinParent, {-position.x, position.y, position.z}, {angles.x, -angles.y, -angles.z}});
    } else if (twinParent != parent) {
      // Without a twin of its own, the bone would exist on one side only, though its parent has
      // two.
      throw Error("it hangs on {}, so its name needs \"_left\"", line.on);
    }
    return bone;
  }

  // The bones as nodes, each with those that hang on it.
  List Describe(size_t parent = 0) const {
    List nodes;
    // Starts after the template, which is entered as its own parent and would otherwise make this
    // recurse without end.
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
    // The same bone may come again only with the same parent, position and angles. It then keeps
    // its index, so its solids join those already there.
    if (known != all.end()) {
      if (known->parent != bone.parent || known->position != bone.position || known->angles != bone.angles)
        throw Error("there is another bone \"{}\"", bone.name);
      return known - all.begin();
    }
    // The reference must not be used after push_back, which may move the list. Bones directly on
    // the template get their bare name as path, without a leading slash.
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
    // The order matters: building the nodes is what collects the bones, and the names are checked
    // before the bones become nodes, or each would clash with itself.
    Map built = BuildNode(root);
    CheckNames(built);
    AddChildren(built, bones.Describe());
    return built;
  }

 private:
  Map BuildNode(const Map& source) {
    // Merges first, so that shapes and children from the other template are handled like the
    // node's own.
    Map node = source.Contains("like") ? Follow(source, 0) : source;
    if (node.Contains("shape")) {
      // A shape may consist of bones alone. It then adds them to the template, but the node gets
      // no renderer.
      if (const Map fields = MakeFields(node); !fields.IsEmpty()) PutIntoRenderer(node, fields);
      node.Remove("shape");
    } else if (const Value* mesh = node.Find(SharedMesh)) {
      PutIntoRenderer(node, {{"mesh", *mesh}});
      node.Remove(SharedMesh);
    }
    ChangeChildren(node, [&](const Map& child) { return BuildNode(child); });
    return node;
  }

  // An animator finds bones by their names, wherever they are.
  void CheckNames(const Map& node) const {
    const std::string name = TextIn(node, "name");
    if (bones.Contain(name)) throw Error("\"{}\" is the name of an object, and of a bone, too", name);
    for (const Value& child : ListIn(node, "children")) CheckNames(child.As<Map>());
  }

  // The renderer's fields: the mesh, and the bones that it follows. None for a shape without solids.
  Map MakeFields(const Map& node) {
    const std::vector<ShapeLine> lines = ReadShape(node, nodes);
    // Sorted by index, so parents come before their children. The meshes and the paths below are
    // filled in the same order and must stay in step, one path for each part.
    std::map<size_t, Geometry> parts;  // by their bones
    for (const ShapeLine& line : lines) WithPlace(line.place, [&] { AddLine(line, parts); });
    if (parts.empty()) return {};

    std::vector<Geometry> all;
    List paths;
    for (auto& [bone, part] : parts) {
      all.push_back(std::move(part));
      paths.push_back(bones.Get(bone).path);
    }
    const bool followBones = HaveBones(lines);
    Map fields{{"mesh", DescribeMesh(TextIn(node, "name"), all, followBones)}};
    if (followBones) {
      // The first path belongs to the lowest index among the bones that have solids.
      fields.Set("rootBone", paths.front());
      fields.Set("bones", paths);
    }
    return fields;
  }

  void AddLine(const ShapeLine& line, std::map<size_t, Geometry>& parts) {
    // With a bone of its own, the line's position and angles place that bone, and the solid sits
    // at its origin. Otherwise they place the solid on the bone that the line hangs on.
    const size_t bone = line.bone.empty() ? bones.Find(line.on) : bones.Add(line);
    if (line.solid.empty()) return;
    const Matrix place =
        line.bone.empty() ? Matrix::Compose(line.position, Quaternion::FromEuler(line.angles), Vector3::One)
                          : Matrix();
    const Geometry solid = MakeSolid(line.solid, line.sizes, place, *line.color);
    Append(solid, parts[bone]);
    // Whatever hangs on a bone with a twin appears on the other side as well, even if the line
    // itself names no new bone.
    if (const std::optional<size_t> twin = bones.Get(bone).twin) Append(Mirrored(solid), parts[*twin]);
  }

  static void Append(const Geometry& solid, Geometry& part) {
    // The triangles count vertices from the start of their solid, so they are shifted by what the
    // part already has: after 8 vertices, 0, 1, 2 becomes 8, 9, 10. The count must be taken before
    // the new vertices are added.
    const auto first = static_cast<uint32_t>(part.vertices.size());
    std::ranges::copy(solid.vertices, std::back_inserter(part.vertices));
    for (const auto& [a, b, c] : solid.triangles) part.triangles.push_back({first + a, first + b, first + c});
  }

  // The template that the node is like, with the node's own members, and the children of both.
  Map Follow(const Map& node, int depth) const {
    const std::string path = TextIn(node, "like");
    if (!nodes) throw Error("\"{}\": only assets can be like each other", path);
    // Templates that are like each other in a circle would never end, so the chain may only be so
    // deep.
    if (depth == DeepestLikeness) throw Error("\"{}\" can't be like itself", path);
    Map whole = Share(nodes(path), path, depth);
    for (const auto& [member, value] : node) {
      if (member == "children") {
        // The template's children stay first, and the node's own follow. Other members replace
        // those of the template.
        AddChildren(whole, value.As<List>());
      } else if (member != "like") {
        // A shape of the node's own takes the place of the mesh that it would have shared.
        if (member == "shape") whole.Remove(SharedMesh);
        whole.Set(member, value);
      }
    }
    return whole;
  }

  // What is at that path, with the meshes from there.
  Map Share(const Map& model, const std::string& path, int depth) const {
    Map node = model.Contains("like") ? Follow(model, depth + 1) : model;
    if (const Value* shape = node.Find("shape")) {
      // Only the path of a mesh is shared here, which carries no bones along.
      if (HaveBones(ReadShape(node, nodes))) throw Error("\"{}\" has bones: let the client load it", path);
      // The path must lead back to this very shape. Among siblings with the same name it finds the
      // first, whose shape may be another.
      const Value* found = nodes(path).Find("shape");
      if (!found || *found != *shape) throw Error("\"{}\": that shape needs a name of its own", path);
      node.Remove("shape");
      node.Set(SharedMesh, path);
    }
    // Going down to a child makes the path longer but follows no further likeness, so the depth
    // stays the same.
    ChangeChildren(node,
                   [&](const Map& child) { return Share(child, path + '/' + TextIn(child, "name"), depth); });
    return node;
  }

  const Nodes& nodes;
  Bones bones;
};
}  // namespace

bool HasBones(const Map& node, const Nodes& nodes) { return HaveBones(ReadShape(node, nodes)); }

void ListNames(const Map& node, const Nodes& nodes, std::set<std::string>& names) {
  names.insert(TextIn(node, "name"));
  if (node.Contains("shape")) {
    // Both names are added, as a bone may bring its mirror image with it. For a bone in the middle
    // they are the same, and the set keeps one.
    for (const ShapeLine& line : ReadShape(node, nodes)) names.insert({line.bone, MirroredName(line.bone)});
  }
  for (const Value& child : ListIn(node, "children")) ListNames(child.As<Map>(), nodes, names);
  // Nodes without a name and lines without a bone have put an empty name into the set.
  names.erase("");
}

Map WithMeshes(const Map& description, const Nodes& nodes) {
  // Layers come last, so that children taken from other templates and the nodes of the bones get
  // theirs too.
  return WithSharedLayers(Sculptor(nodes).Build(description));
}
}  // namespace builder
