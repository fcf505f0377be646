/*
 * Drives the generated protobuf classes through reflection, so that one set of functions serves
 * every message of the schema. Describe turns a message type into text, field by field.
 * MakeSamples finds the ways down to the subtypes of a type, lets a Filler fill a message for
 * each, and hands it to ToSample, which lists the values and serializes them. Read parses foreign
 * bytes and ends in the same ToSample, so samples made here and bytes written elsewhere can be
 * compared as text. The only state that builds up is the counter of a Filler.
 */
#include "proto/reference/library_side.h"

#include <google/protobuf/unknown_field_set.h>
#include <records.pb.h>

#include <algorithm>
#include <limits>
#include <memory>
#include <stdexcept>

#include "proto/reference/neutral.h"

namespace test::library {
namespace {
using google::protobuf::Descriptor, google::protobuf::EnumDescriptor, google::protobuf::FieldDescriptor,
    google::protobuf::Message, google::protobuf::Reflection, google::protobuf::UnknownFieldSet;

// --- The schema ---

const google::protobuf::FileDescriptor& Schema() { return *reference::ACTEventBase::descriptor()->file(); }

// The descriptors belong to the generated pool and live as long as the program, so the reference
// may be kept.
const Descriptor& Find(const std::string& name) {
  const Descriptor* type = Schema().FindMessageTypeByName(name);
  if (!type) throw std::runtime_error("the schema has no " + name);
  return *type;
}

// The prototype stays with the factory; New makes a copy without values that the caller owns.
std::unique_ptr<Message> New(const Descriptor& type) {
  return std::unique_ptr<Message>(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(&type)->New());
}

std::vector<const FieldDescriptor*> FieldsOf(const Descriptor& type) {
  std::vector<const FieldDescriptor*> fields;
  for (int index = 0; index < type.field_count(); ++index) fields.push_back(type.field(index));
  return fields;
}

// An option that is not set gives its default, false or an empty text, so callers need not ask
// whether it is there.
auto Option(const FieldDescriptor& field, const auto& option) { return field.options().GetExtension(option); }

// A list of events is no subtype field, although its message type carries a kind too: it holds
// whole events, not the part of one.
bool IsSubtype(const FieldDescriptor& field) {
  return !field.is_repeated() && field.message_type() &&
         field.message_type()->options().HasExtension(reference::event_kind);
}

// --- Values ---

// `index` counts only in a list.
std::string Show(const Message& message, const FieldDescriptor& field, int index = 0) {
  // Both getters must return the same type, as the conditional picks one of the two results.
  const auto get = [&](auto single, auto repeated) {
    const Reflection& access = *message.GetReflection();
    return field.is_repeated() ? (access.*repeated)(message, &field, index)
                               : (access.*single)(message, &field);
  };
  // The plus turns a bool into an int, so true is shown as 1 and not as a word.
  const auto number = [&](auto single, auto repeated) { return fmt::format("{}", +get(single, repeated)); };
  switch (field.cpp_type()) {
    case FieldDescriptor::CPPTYPE_BOOL: return number(&Reflection::GetBool, &Reflection::GetRepeatedBool);
    case FieldDescriptor::CPPTYPE_INT32: return number(&Reflection::GetInt32, &Reflection::GetRepeatedInt32);
    case FieldDescriptor::CPPTYPE_UINT32:
      return number(&Reflection::GetUInt32, &Reflection::GetRepeatedUInt32);
    case FieldDescriptor::CPPTYPE_INT64: return number(&Reflection::GetInt64, &Reflection::GetRepeatedInt64);
    case FieldDescriptor::CPPTYPE_UINT64:
      return number(&Reflection::GetUInt64, &Reflection::GetRepeatedUInt64);
    case FieldDescriptor::CPPTYPE_FLOAT: return number(&Reflection::GetFloat, &Reflection::GetRepeatedFloat);
    case FieldDescriptor::CPPTYPE_ENUM:
      return number(&Reflection::GetEnumValue, &Reflection::GetRepeatedEnumValue);
    // Whatever has no case above is taken for a text, so messages must be dealt with before this
    // function is called.
    default: return Quoted(get(&Reflection::GetString, &Reflection::GetRepeatedString));
  }
}

void ListValues(const Message& message, const Place& place) {
  const Reflection& access = *message.GetReflection();
  // A message gets a line of its own, which tells an empty one from an absent one. A field that
  // the schema doesn't know changes that line and so makes the comparison fail.
  place.Holds(access.GetUnknownFields(message).empty() ? Description::Present : "unknown fields");

  std::vector<const FieldDescriptor*> present;
  // Lists the fields that are set, in the order of their numbers. A zero that was set explicitly
  // is among them, an empty list is not.
  access.ListFields(message, &present);
  for (const FieldDescriptor* field : present) {
    const bool isList = field->is_repeated();
    for (int index = 0; index < (isList ? access.FieldSize(message, field) : 1); ++index) {
      const Place inner = isList ? place.Field(field->name()).Element(index) : place.Field(field->name());
      if (!field->message_type()) {
        inner.Holds(Show(message, *field, index));
      } else {
        ListValues(
            isList ? access.GetRepeatedMessage(message, field, index) : access.GetMessage(message, field),
            inner);
      }
    }
  }
}

// The library writes fields by number, which puts a part such as 102 behind the fields of its
// base, while our writer puts it in front. This sorts the raw bytes at each level: 08 01 20 03 B2
// 06 ... becomes B2 06 ... 08 01 20 03. Within the two groups the order stays as it was.
std::string PutPartsFirst(const Descriptor& type, const std::string& bytes) {
  UnknownFieldSet fields, parts, others;
  fields.ParseFromString(bytes);
  for (int index = 0; index < fields.field_count(); ++index) {
    const google::protobuf::UnknownField& raw = fields.field(index);
    const FieldDescriptor* field = type.FindFieldByNumber(raw.number());
    // Texts are length-delimited as well, but have no message type, so their bytes are not taken
    // apart.
    if (field && field->message_type() && raw.type() == raw.TYPE_LENGTH_DELIMITED) {
      (IsSubtype(*field) ? parts : others)
          .AddLengthDelimited(raw.number(), PutPartsFirst(*field->message_type(), raw.length_delimited()));
    } else {
      others.AddField(raw);
    }
  }
  parts.MergeFrom(others);
  std::string sorted;
  parts.SerializeToString(&sorted);
  return sorted;
}

Sample ToSample(const Message& message) {
  Sample sample;
  ListValues(message, Place(sample.values));
  sample.bytes = message.SerializeAsString();
  sample.bytesWithPartsFirst = PutPartsFirst(*message.GetDescriptor(), sample.bytes);
  return sample;
}

// --- Descriptions ---

std::string ElementType(const FieldDescriptor& field) {
  // The options are asked first, because protobuf has no 16-bit type and a class is named by a
  // plain text: the declared type would hide both.
  if (Option(field, reference::has_16_bits)) return "uint16";
  if (Option(field, reference::names_a_class)) return "class";
  if (field.enum_type()) return field.enum_type()->name();
  if (!field.message_type()) return field.type_name();
  // Where a list takes just one branch of its message type, both names are shown, as "held in
  // declared".
  const std::string held = Option(field, reference::holds);
  return (held.empty() ? "" : held + " in ") + field.message_type()->name();
}

std::string ShowStart(const FieldDescriptor& field) {
  // Must come first: the code at the end would ask an empty list for its element 0.
  if (field.is_repeated()) return Description::Empty;
  // Otherwise protobuf would give the first member of the enumeration, whatever its number.
  if (Option(field, reference::starts_as_no_member)) return "0";
  if (Option(field, reference::starts_present)) return Description::Present;
  const bool isText = field.cpp_type() == FieldDescriptor::CPPTYPE_STRING;
  if (field.message_type() || (isText && !field.has_default_value())) return Description::Absent;
  // A getter returns the declared default when the field is not set, so a new message shows the
  // start value.
  return Show(*New(*field.containing_type()), field);
}

void DescribeMembers(const EnumDescriptor& type, Description& out) {
  for (int index = 0; index < type.value_count(); ++index)
    out.AddMember(type.value(index)->name(), type.value(index)->number());
}

void DescribeFields(const Descriptor& type, Description& out) {
  for (const FieldDescriptor* field : FieldsOf(type)) {
    // Subtype fields are described by number and class alone, as they stand for inheritance and
    // not for a value.
    if (IsSubtype(*field)) {
      out.AddSubtype(field->number(), field->message_type()->name());
    } else {
      const std::string fieldType = (field->is_repeated() ? "list of " : "") + ElementType(*field);
      out.AddField({field->number(), field->name(), field->is_required(), fieldType, ShowStart(*field)});
    }
  }
}

// --- Samples ---

// The subtype fields that lead from a message down to one class. None lead to its own.
using Descent = std::vector<const FieldDescriptor*>;

// Starts with one empty descent, the class itself, and puts each subtype field in front of the
// descents found below it. An event thus gets {} for itself, {109} for the visual effect and {109,
// 202} for the trigger effect under it. This ends because no class is its own subtype.
std::vector<Descent> DescentsOf(const Descriptor& type) {
  std::vector<Descent> descents(1);
  for (const FieldDescriptor* field : FieldsOf(type)) {
    if (!IsSubtype(*field)) continue;
    for (Descent& descent : DescentsOf(*field->message_type())) {
      descent.insert(descent.begin(), field);
      descents.push_back(descent);
    }
  }
  return descents;
}

// To the classes that the field takes.
std::vector<Descent> DescentsOf(const FieldDescriptor& field) {
  std::vector<Descent> descents = DescentsOf(*field.message_type());
  const std::string held = Option(field, reference::holds);
  if (held.empty()) return descents;
  // Keeps the descents that pass through the held class. For the class of tag 109, {109} and {109,
  // 202} stay, while {102} goes, and so does the empty descent, for which none_of is true.
  std::erase_if(descents, [&](const Descent& descent) {
    return std::ranges::none_of(descent, [&](auto* step) { return step->message_type()->name() == held; });
  });
  return descents;
}

// Puts a value into each field of a message, and into what it holds. The narrow form uses small
// numbers and short texts, the wide one numbers near the limits and long texts.
class Filler {
 public:
  explicit Filler(bool isWide) : isWide(isWide) {}

  // The parts along the descent belong to the same event, so they are filled at the same depth.
  // MutableMessage makes a part present even if it has no fields of its own.
  void Fill(Message& message, const Descent& descent, int depth = 0) {
    FillOwnFields(message, depth);
    Message* part = &message;
    for (const FieldDescriptor* step : descent) {
      part = part->GetReflection()->MutableMessage(part, step);
      FillOwnFields(*part, depth);
    }
  }

 private:
  // Two, so that a lost or swapped element is noticed.
  static constexpr int ListLength = 2;
  static constexpr int TreeDepth = 3;   // of a record that holds its like
  static constexpr int LongText = 130;  // its length takes two bytes

  void FillOwnFields(Message& message, int depth) {
    for (const FieldDescriptor* field : FieldsOf(*message.GetDescriptor())) {
      // Subtype fields are left to Fill, which follows one branch; filling them all would give an
      // event two classes. A record that holds its like stops at depth 3, so there are four levels
      // from 0 to 3. The check sees just a direct repetition, so two types must not hold each
      // other.
      if (IsSubtype(*field) || (field->message_type() == message.GetDescriptor() && depth >= TreeDepth))
        continue;
      for (int left = field->is_repeated() ? ListLength : 1; left > 0; --left) {
        field->message_type() ? PutMessages(message, *field, depth + 1) : PutValue(message, *field);
      }
    }
  }

  // A list gets one element for each class it takes, and this twice over because of ListLength. A
  // single field gets the same message on each round, so its type should have no subtypes.
  void PutMessages(Message& message, const FieldDescriptor& field, int depth) {
    const Reflection& access = *message.GetReflection();
    for (const Descent& descent : DescentsOf(field)) {
      Fill(field.is_repeated() ? *access.AddMessage(&message, &field)
                               : *access.MutableMessage(&message, &field),
           descent, depth);
    }
  }

  void PutValue(Message& message, const FieldDescriptor& field) {
    // Raised before use, so the first value is 1 and no number is zero.
    ++count;
    const auto put = [&](auto set, auto add, auto value) {
      (message.GetReflection()->*(field.is_repeated() ? add : set))(&message, &field, value);
    };
    switch (field.cpp_type()) {
      case FieldDescriptor::CPPTYPE_BOOL: return put(&Reflection::SetBool, &Reflection::AddBool, true);
      case FieldDescriptor::CPPTYPE_INT32:
        return put(&Reflection::SetInt32, &Reflection::AddInt32, Number<int32_t>());
      case FieldDescriptor::CPPTYPE_UINT32:
        // Taken from the 16-bit range, as the wide value of a full uint32 would not fit the field
        // on our side.
        return put(&Reflection::SetUInt32, &Reflection::AddUInt32,
                   Option(field, reference::has_16_bits) ? Number<uint16_t>() : Number<uint32_t>());
      case FieldDescriptor::CPPTYPE_INT64:
        return put(&Reflection::SetInt64, &Reflection::AddInt64, Number<int64_t>());
      case FieldDescriptor::CPPTYPE_UINT64:
        return put(&Reflection::SetUInt64, &Reflection::AddUInt64, Number<uint64_t>());
      case FieldDescriptor::CPPTYPE_FLOAT:
        return put(&Reflection::SetFloat, &Reflection::AddFloat, count * (isWide ? -1.7e30f : 0.37f));
      case FieldDescriptor::CPPTYPE_ENUM:
        return put(&Reflection::SetEnumValue, &Reflection::AddEnumValue, Member(*field.enum_type()));
      default: return put(&Reflection::SetString, &Reflection::AddString, Text(field));
    }
  }

  template <class T> T Number() const {
    using Limits = std::numeric_limits<T>;
    if (!isWide) return count;
    // With a count of 1 this is -2147483647 for int32_t and 65534 for uint16_t. The count moves
    // away from the limit, so nothing overflows.
    return Limits::is_signed ? Limits::min() + count : Limits::max() - count;
  }

  // Never the first, which is the zero or the default.
  int Member(const EnumDescriptor& type) const {
    const int last = type.value_count() - 1;
    // Four members give the places 1 to 3 in turn, or 3 if wide. A single member is taken as it
    // is, which also avoids a remainder by zero.
    return type.value(isWide || last == 0 ? last : 1 + count % last)->number();
  }

  std::string Text(const FieldDescriptor& field) const {
    // Such a text must name a class that our side can find, so it can't be made up from the count.
    if (Option(field, reference::names_a_class)) return isWide ? "Texture" : "Material";
    // The sign behind the number takes three bytes in UTF-8, so a mix-up of characters and bytes
    // shows.
    const std::string text = fmt::format("{:>{}}号", count, isWide ? LongText : 1);
    // Bytes may hold what a text may not: a zero in the middle and 0xFF, which is not valid UTF-8.
    return field.type() == FieldDescriptor::TYPE_BYTES ? text + '\0' + '\xFF' : text;
  }

  const bool isWide;
  // Runs on through nested messages, so that fields get different numbers and a swap is noticed.
  // Each sample has a new Filler and is the same in every run.
  int count = 0;
};
}  // namespace

// Takes the messages at the top level; one declared inside another would not be listed.
std::vector<std::string> MessageNames() {
  std::vector<std::string> names;
  for (int index = 0; index < Schema().message_type_count(); ++index)
    names.push_back(Schema().message_type(index)->name());
  return names;
}

std::string Describe(const std::string& name) {
  const Descriptor& type = Find(name);
  const auto& options = type.options();
  Description description;
  if (options.HasExtension(reference::type_key))
    description.AddKey(options.GetExtension(reference::type_key));
  if (options.HasExtension(reference::event_kind))
    description.AddEventKind(options.GetExtension(reference::event_kind));
  if (name.starts_with("Pb")) description.AddKeepsUnknownFields();

  // A message with such a name wraps an enumeration in its first field, and the members are
  // described in place of the field.
  if (name.ends_with("Alone")) {
    DescribeMembers(*type.field(0)->enum_type(), description);
  } else {
    DescribeFields(type, description);
  }
  return description.GetText();
}

std::vector<Sample> MakeSamples(const std::string& name) {
  const Descriptor& type = Find(name);
  std::vector<Sample> samples;
  // Two samples for each descent: a type without subtypes gives 2, one with two subtypes directly
  // below it gives 6.
  for (const Descent& descent : DescentsOf(type)) {
    for (const bool isWide : {false, true}) {
      const std::unique_ptr<Message> message = New(type);
      Filler(isWide).Fill(*message, descent);
      samples.push_back(ToSample(*message));
    }
  }
  return samples;
}

std::optional<Sample> Read(const std::string& name, std::string_view bytes) {
  const std::unique_ptr<Message> message = New(Find(name));
  // Fails on malformed bytes and also if a required field is missing. Unknown fields pass here and
  // are reported by ListValues.
  if (!message->ParseFromArray(bytes.data(), bytes.size())) return std::nullopt;
  return ToSample(*message);
}
}  // namespace test::library
