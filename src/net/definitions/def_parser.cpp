/*
 * Builds the entity types from their XML definitions. InitEntityData numbers the listed types and
 * has LoadType parse the file of each marked one, where ParseDef fills in the parent's name, the
 * properties and three kinds of methods. When all are read, LinkAncestors turns parent names into
 * pointers. Only then are the lookup tables and the digest replaced, so a failure while reading or
 * parsing leaves the previous load in force.
 */
#include "net/definitions/def_parser.h"

#include <algorithm>
#include <deque>
#include <span>
#include <utility>

#include "foundation/files/file_utils.h"
#include "foundation/files/string_externsions.h"
#include "foundation/files/xml_parser.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "loader/files/file_access_manager.h"
#include "net/codec/type_mapping.h"
#include "net/codec/value_codecs.h"
#include "net/definitions/define_parse_exception.h"
#include "net/definitions/external_def.h"
#include "platform/core/singleton.h"

namespace {
using foundation::Trim;
using platform::Error, platform::XmlElement;
using File = std::optional<std::string>;

// A listed type without a child of this tag takes up an id, but its file is not read.
constexpr std::string_view KnownTypeMark = "md5";
constexpr std::string_view PlayerTypeName = "Avatar";

// The elements of the files, and a word of theirs.
struct DefinitionNames : foundation::Names<DefinitionNames> {
  const std::string EL_FLAGS = Text(11267);
  const std::string EL_TYPE = Text(11268);
  const std::string EL_PARENT = Text(11270);
  const std::string EL_EXPOSED = Text(11271);
  const std::string ATTR_PROPERTIES = Text(11272);
  const std::string ATTR_CLIENT_METHODS = Text(11273);
  const std::string ATTR_BASE_METHODS = Text(11274);
  const std::string ATTR_CELL_METHODS = Text(11275);
  const std::string VALUE_CLIENT = Text(11276);
  const std::string DATA_ENTITY_DEFS = Text(11277);
};

// In the package all lie in one folder, and among loose files in that of the config.
File LoadFromEntityFolder(std::string_view fileName) {
  const ConstString& names = ConstString::Instance();
  const auto loadPacked = [&]() -> File {
    const std::string path =
        fmt::format("{}{}{}", DefinitionNames::Instance().DATA_ENTITY_DEFS, fileName, names.XML_SUFFIX);
    return FileAccessManager::IsFileExist(path) ? FileAccessManager::LoadBytes(path) : std::nullopt;
  };

  using enum platform::RuntimePlatform;
  // Phones read from the package in every case, the desktop platforms only in release mode. Any
  // other platform gets no file, which the callers treat like a missing one.
  switch (EnginePropUtils::Instance().Platform) {
    case IPhone:
    case Android: return loadPacked();
    case MacEditor:
    case WindowsEditor:
    case WindowsPlayer:
      if (SystemConfig::Instance().ReleaseMode) return loadPacked();
      return FileUtils::LoadByteFile(fmt::format("{}{}{}{}{}", SystemConfig::Instance().RuntimeResourcePath,
                                                 names.CONFIG_SUB_FOLDER, names.ENTITY_DEFS_PATH, fileName,
                                                 names.XML_SUFFIX));
    default: return std::nullopt;
  }
}

// The last of that tag: a later section replaces an earlier one.
const XmlElement* FindLastChild(const XmlElement& element, std::string_view tag) {
  const auto found = std::find_if(element.children.rbegin(), element.children.rend(),
                                  [&](const XmlElement& child) { return child.tag == tag; });
  // Points into the element's own children, so it is valid only while the parsed tree lives.
  // LoadType keeps the tree until ParseDef is done.
  return found == element.children.rend() ? nullptr : &*found;
}

// The rows of a section; none if there is no such section.
std::span<const XmlElement> RowsOf(const XmlElement& root, std::string_view section) {
  const XmlElement* found = FindLastChild(root, section);
  return found ? std::span(found->children) : std::span<const XmlElement>();
}

const VObject& CodecOf(const XmlElement& type) { return TypeMapping::GetVObject(Trim(type.text)); }

// Signed, whatever the definition says: the servers send these attributes so.
const VObject& PropertyCodecOf(const XmlElement& type) {
  const VObject& codec = CodecOf(type);
  // Comparing addresses is enough, since each codec has a single instance. Arguments of methods go
  // through CodecOf alone and stay unsigned.
  return &codec == &VUInt64::Instance() ? VInt64::Instance() : codec;
}

// `firstArgument` is the number of leading children that are no arguments: 0 for client methods, 1
// for server methods, whose first child is the exposed mark.
EntityDefMethod ParseMethod(const XmlElement& method, uint16_t id, size_t firstArgument) {
  EntityDefMethod parsed{.FuncID = id, .FuncName = method.tag, .ArgsType = {}};
  for (size_t place = firstArgument; place < method.children.size(); ++place) {
    parsed.ArgsType.push_back(&CodecOf(method.children[place]));
  }
  return parsed;
}

void ParseClientMethods(std::span<const XmlElement> rows, EntityDef::Methods& methods) {
  uint16_t id = 0;
  // The id grows with each row, also for a name that comes twice, so the ids after it still match
  // their places.
  for (const XmlElement& method : rows) methods.Add(ParseMethod(method, id++, 0));
}

void ParseServerMethods(std::span<const XmlElement> rows, EntityDef::Methods& methods) {
  uint16_t id = 0;
  for (const XmlElement& method : rows) {
    // The mark counts only as the first child; anywhere else the method is taken as not exposed
    // and left out.
    const bool isExposed =
        !method.children.empty() && method.children.front().tag == DefinitionNames::Instance().EL_EXPOSED;
    if (isExposed) methods.Add(ParseMethod(method, id, 1));
    // Methods that are left out use up an id as well: if the first and third of three are exposed,
    // they get 0 and 2. Counting only the exposed ones would give the third the wrong id.
    ++id;
  }
}

void ParseProperties(std::span<const XmlElement> rows, EntityDef& entity) {
  uint16_t index = 0;
  for (const XmlElement& property : rows) {
    const XmlElement* flags = FindLastChild(property, DefinitionNames::Instance().EL_FLAGS);
    // A property without a flags element is kept; one whose flags are empty or lack the client's
    // word is dropped.
    if (!flags || DefParser::CheckFlags(Trim(flags->text))) {
      const XmlElement* type = FindLastChild(property, DefinitionNames::Instance().EL_TYPE);
      entity.Properties.Set(index,
                            std::make_shared<EntityDefProperties>(EntityDefProperties{
                                .Name = property.tag, .VType = type ? &PropertyCodecOf(*type) : nullptr}));
    }
    // Counted for dropped properties too, so that the index stays the place in the definition.
    ++index;
  }
}

void ParseDef(const XmlElement& root, EntityDef& entity) {
  const DefinitionNames& names = DefinitionNames::Instance();
  if (const XmlElement* parent = FindLastChild(root, names.EL_PARENT)) entity.ParentName = Trim(parent->text);
  ParseProperties(RowsOf(root, names.ATTR_PROPERTIES), entity);
  ParseClientMethods(RowsOf(root, names.ATTR_CLIENT_METHODS), entity.Client);
  ParseServerMethods(RowsOf(root, names.ATTR_BASE_METHODS), entity.Base);
  ParseServerMethods(RowsOf(root, names.ATTR_CELL_METHODS), entity.Cell);
}

void AddExternalMethods(EntityDef& player) {
  for (const auto& [id, name] : ExternalDef::Instance().MethodsIDMap) {
    // Add is false if either the id or the name is taken. Raising here keeps an external call from
    // being mistaken for a method of the definition.
    if (!player.Client.Add({id, name, {&VBLOB::Instance()}})) {
      throw Error("{} has a client method {} or {} of its own", player.Name, id, name);
    }
  }
}

// All types of one load live and die together, since they know each other.
using Types = std::deque<EntityDef>;

// Adds the bytes of the type's file to `content`.
void LoadType(std::string_view name, uint16_t id, Types& types, std::string& content) {
  const File file = LoadFromEntityFolder(name);
  if (!file) throw Error("the definition of {} is missing", name);
  // Added before parsing, so a file that is no XML, or has no elements, still counts in the
  // digest.
  content += *file;

  const std::optional<XmlElement> root = XMLParser::LoadXML(*file);
  if (!root) {
    const ConstString& names = ConstString::Instance();
    LoggerHelper::Error("xml文件:{0}内容转化XML出错 etyName:{1},xmlDoc:{2}",
                        names.CONFIG_SUB_FOLDER + names.ENTITY_DEFS_PATH + std::string(name), name, "");
    return;
  }
  if (root->children.empty()) return;

  EntityDef& entity = types.emplace_back();
  entity.ID = id;
  entity.Name = name;
  ParseDef(*root, entity);
  if (name == PlayerTypeName) AddExternalMethods(entity);
}

// Runs after all types are loaded, because a parent may be listed after its child. A parent that
// was not loaded ends the chain without an error.
void LinkAncestors(Types& types) {
  const auto findParent = [&](const EntityDef& type) {
    const auto parent = std::ranges::find(types, type.ParentName, &EntityDef::Name);
    return parent == types.end() ? nullptr : &*parent;
  };
  for (EntityDef& type : types) {
    const EntityDef* ancestor = findParent(type);
    // The last two tests stop at a circle: if A names B as parent and B names A, A gets only B and
    // B only A. If C then names A, it gets A and B, and stops when A comes round again.
    while (ancestor && ancestor != &type && !std::ranges::count(type.Ancestors, ancestor)) {
      type.Ancestors.push_back(ancestor);
      ancestor = findParent(*ancestor);
    }
  }
}
}  // namespace

DefParser& DefParser::Instance() { return platform::Singleton<DefParser>(); }

// The try block spans the whole body, so whatever is raised in it, also by the helpers, leaves as
// a DefineParseException.
void DefParser::InitEntityData() try {
  const File list = LoadFromEntityFolder(ConstString::Instance().DEFINE_LIST_FILE_NAME);
  const std::optional<XmlElement> root = StringExternsions::ToXMLSecurityElement(list.value_or(""));
  if (!root) throw Error("the list of entity types is missing or empty");
  if (root->children.empty()) return;

  // A type that is listed twice has the later id.
  platform::OrderedMap<std::string, uint16_t> ids;
  // Ids start at 1 and count every row, marked or not: a list of A, B, A gives B the id 2 and A
  // the id 3. All ids are settled before the first file is loaded.
  for (uint16_t id = 0; const XmlElement& type : root->children) ids.Set(type.tag, ++id);
  const auto types = std::make_shared<Types>();
  std::string content;
  for (const XmlElement& type : root->children) {
    if (type.FindChild(KnownTypeMark)) LoadType(type.tag, *ids.Find(type.tag), *types, content);
  }
  LinkAncestors(*types);

  entitysByName.Clear();
  entitysByID.Clear();
  for (EntityDef& type : *types) {
    // This pointer leads to one type but shares ownership of the whole container. Holding a single
    // type thus keeps its ancestors alive, which are known by bare pointers only.
    const std::shared_ptr<EntityDef> shared(types, &type);
    entitysByName.Add(type.Name, shared);
    entitysByID.Add(type.ID, shared);
  }
  defContentMD5 = MD5Utils::CreateMD5(foundation::AsBytes(content));
} catch (const std::exception& error) {
  // The exception carries the full description; the log gets it without the stack.
  const std::string reason = fmt::format("Define parse error.\nreason: \n{}", foundation::Describe(error));
  LoggerHelper::Error(foundation::WithoutStack(reason));
  throw DefineParseException(reason);
}

std::shared_ptr<EntityDef> DefParser::GetEntityByName(std::string_view name) const {
  const auto* type = entitysByName.Find(name);
  // The caller receives a shared pointer of its own, so the type outlasts a later load that clears
  // the tables.
  return type ? *type : nullptr;
}

std::shared_ptr<EntityDef> DefParser::GetEntityByID(uint32_t id) const {
  const auto* type = entitysByID.Find(id);
  return type ? *type : nullptr;
}

bool DefParser::CheckFlags(std::string_view flags) {
  // The client's word may stand anywhere in the flags, also inside a longer word, and its letter
  // case matters.
  return !flags.empty() && flags.find(DefinitionNames::Instance().VALUE_CLIENT) != flags.npos;
}
