/*
 * Loads the entity definitions from XML and answers what calls and attributes a type has. The
 * constructor reads the list and then a file for each type that clients know, and gathers the text
 * for the digest. Only when all types are there does it join each with its parents' calls, since a
 * parent may be listed after its heir. Ids aren't written in the files but follow from the
 * position of a row, so rows that are skipped still count.
 */
#include "standin/game/definitions.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <set>

#include "foundation/crypto/md5_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "platform/data/xml.h"

namespace standin {
namespace {
using platform::Error, platform::XmlElement;

struct ElementNames : foundation::Names<ElementNames> {
  const std::string Flags = Text(11267);
  const std::string Type = Text(11268);
  const std::string Parent = Text(11270);
  const std::string Exposed = Text(11271);
  const std::string Properties = Text(11272);
  const std::string ClientMethods = Text(11273);
  const std::string BaseMethods = Text(11274);
  const std::string CellMethods = Text(11275);
  const std::string CLIENT = Text(11276);
};

constexpr std::string_view ListName = "entities";
constexpr std::string_view ClientMark = "md5";

// A player's character has some calls that stand in no file. Each carries one message about a fight.
constexpr std::string_view CharacterType = "Avatar";
// The ids run from 60001 to 60011, and the names stand in the text table from 11280 to 11290, in
// the same order.
constexpr uint16_t FightCallCount = 11;
constexpr uint16_t FirstFightCall = 60001;
constexpr int32_t FirstFightCallName = 11280;  // in the text table

std::string ReadFile(const std::string& folder, std::string_view name) {
  const std::string path = fmt::format("{}/{}.xml", folder, name);
  // Binary mode keeps line ends as they are, which matters because the digest is taken over this
  // text.
  std::ifstream file(path, std::ios::binary);
  if (!file) throw Error("there is no definition file {}", path);
  return {std::istreambuf_iterator(file), {}};
}

std::string TextOf(const XmlElement* element) {
  return element ? std::string(foundation::Trim(element->text)) : "";
}

const std::vector<XmlElement>& SectionOf(const XmlElement& file, std::string_view name) {
  // The result is a reference, so the list for a missing section has to outlive the call.
  static const std::vector<XmlElement> none;
  const XmlElement* section = file.FindChild(name);
  return section ? section->children : none;
}

std::vector<Attribute> ReadAttributes(const XmlElement& file) {
  const ElementNames& names = ElementNames::Instance();
  std::vector<Attribute> attributes;
  uint16_t id = 0;
  for (const XmlElement& row : SectionOf(file, names.Properties)) {
    const XmlElement* flags = row.FindChild(names.Flags);
    // A row without flags is taken as known to clients. If the second of three rows is skipped,
    // the others have the ids 0 and 2.
    if (!flags || flags->text.find(names.CLIENT) != std::string::npos)
      attributes.push_back({id, row.tag, &WireType::Get(TextOf(row.FindChild(names.Type)))});
    ++id;
  }
  return attributes;
}

// The methods of a section; with a `mark`, only those whose row begins with that element.
std::vector<Method> ReadMethods(const XmlElement& file, std::string_view section, std::string_view mark) {
  std::vector<Method> methods;
  uint16_t id = 0;
  for (const XmlElement& row : SectionOf(file, section)) {
    const bool isMarked = !row.children.empty() && row.children[0].tag == mark;
    if (isMarked || mark.empty()) {
      Method& method = methods.emplace_back(Method{id, row.tag, {}});
      // `isMarked` serves as the first index: in a marked row the arguments begin at 1, behind the
      // mark, and otherwise at 0.
      for (size_t place = isMarked; place < row.children.size(); ++place)
        method.arguments.push_back(&WireType::Get(TextOf(&row.children[place])));
    }
    ++id;
  }
  return methods;
}

void AddFightCalls(std::vector<Method>& methods) {
  for (uint16_t place = 0; place < FightCallCount; ++place) {
    const std::string& name = a10001::GetString(FirstFightCallName + place);
    methods.push_back({static_cast<uint16_t>(FirstFightCall + place), name, {&WireType::Get("PB_BLOB")}});
  }
}

EntityType ReadType(uint16_t id, const std::string& name, const XmlElement& file) {
  const ElementNames& names = ElementNames::Instance();
  std::vector<Method> client = ReadMethods(file, names.ClientMethods, "");
  // This must come before `Methods` is built, as its constructor fills the lookup maps from the
  // list.
  if (name == CharacterType) AddFightCalls(client);
  return {.id = id,
          .name = name,
          .parent = TextOf(file.FindChild(names.Parent)),
          .attributes = ReadAttributes(file),
          .client = Methods(std::move(client)),
          .base = Methods(ReadMethods(file, names.BaseMethods, names.Exposed)),
          .cell = Methods(ReadMethods(file, names.CellMethods, names.Exposed))};
}
}  // namespace

// `own` keeps just the type's own calls, while the two maps also take in inherited ones.
Methods::Methods(std::vector<Method> methods) : own(std::move(methods)) { Add(own); }

// Only the ancestor's own calls are copied, so it doesn't matter whether that ancestor has
// inherited yet. The caller has to go through the whole chain itself.
void Methods::Inherit(const Methods& ancestor) { Add(ancestor.own); }

void Methods::Add(const std::vector<Method>& methods) {
  for (const Method& method : methods) {
    // `emplace` leaves an entry that is already there, so the first to come wins. Ancestors must
    // therefore be added from the nearest to the farthest.
    byId.emplace(method.id, method);
    byName.emplace(method.name, method.id);
  }
}

const Method* Methods::Find(uint16_t id) const {
  const auto found = byId.find(id);
  return found == byId.end() ? nullptr : &found->second;
}

const Method* Methods::Find(std::string_view name) const {
  const auto found = byName.find(name);
  const Method* method = found == byName.end() ? nullptr : Find(found->second);
  // If a type's method 0 is "a" and its parent's method 0 is "b", the name "b" leads to id 0,
  // which is "a". The comparison turns that into null.
  return method && method->name == name ? method : nullptr;
}

// Looks among the type's own rows, as attributes aren't joined with those of the parents.
const Attribute& EntityType::GetAttribute(std::string_view attribute) const {
  const auto found = std::ranges::find(attributes, attribute, &Attribute::name);
  if (found == attributes.end()) throw Error("clients know no attribute {} of {}", attribute, name);
  return *found;
}

Definitions::Definitions(const std::string& folder) {
  std::string read;
  uint16_t id = 0;
  for (const XmlElement& row : XmlElement::Parse(ReadFile(folder, ListName)).children) {
    // The id counts all rows of the list from 1, also those without the mark, which are then
    // passed over.
    ++id;
    if (!row.FindChild(ClientMark)) continue;
    const std::string file = ReadFile(folder, row.tag);
    types.push_back(ReadType(id, row.tag, XmlElement::Parse(file)));
    // The digest depends on the order of the list, but the text of the list file itself isn't part
    // of it.
    read += file;
  }
  digest = MD5Utils::CreateMD5(read);

  for (EntityType& heir : types) {
    std::set<const EntityType*> seen{&heir};  // a chain of parents may lead back
    // `seen` holds pointers into `types`, which stay valid because nothing is added to it any
    // more. The walk also ends at a parent that clients don't know, as `Find` gives null for it.
    for (const EntityType* parent = Find(heir.parent); parent && seen.insert(parent).second;
         parent = Find(parent->parent)) {
      for (const auto calls : {&EntityType::client, &EntityType::base, &EntityType::cell})
        (heir.*calls).Inherit(parent->*calls);
    }
  }
}

const EntityType& Definitions::Get(std::string_view type) const {
  const EntityType* found = Find(type);
  if (!found) throw Error("clients know no type {}", type);
  return *found;
}

bool Definitions::HasServerCall(std::string_view name) const {
  // Inherited calls are found too, but methods without the exposed mark are not, as they were
  // never read.
  return std::ranges::any_of(
      types, [&](const EntityType& type) { return type.base.Find(name) || type.cell.Find(name); });
}

const EntityType* Definitions::Find(std::string_view type) const {
  const auto found = std::ranges::find(types, type, &EntityType::name);
  return found == types.end() ? nullptr : &*found;
}
}  // namespace standin
