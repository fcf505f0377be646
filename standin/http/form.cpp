#include "standin/http/form.h"

#include <httplib.h>

#include "foundation/text/text_utils.h"

namespace standin {
std::string DecodeFormText(std::string_view text) {
  return httplib::detail::decode_url(std::string(text), true);
}

std::vector<std::string> ReadForm(std::string_view form, std::initializer_list<std::string_view> names) {
  std::vector<std::string> values;
  auto name = names.begin();
  for (const std::string_view field : foundation::Split(form, '&')) {
    const size_t sign = field.find('=');
    if (name == names.end() || sign == field.npos || DecodeFormText(field.substr(0, sign)) != *name++)
      return {};
    values.push_back(DecodeFormText(field.substr(sign + 1)));
  }
  return name == names.end() ? values : std::vector<std::string>();
}
}  // namespace standin
