#pragma once

#include <algorithm>
#include <cstddef>

#include "platform/text/letter.h"

namespace platform {
// Letters side by side, by their numbers in the text.
struct Line {
  size_t begin = 0, end = 0;
  float width = 0;
  float size = 0;  // of its largest letter; that of the next one if it is empty
  bool cutsWord = false;
};

// Breaks letters into lines as they come, and shows each line to `see`. A line breaks before the word that
// does not fit, or inside a word that is longer than a line. Each wide character is a word.
template <class Function> class LineBreaker {
 public:
  // `size` is that of the text, if there is no letter at all.
  LineBreaker(float room, float size, const Function& see) : room(room), size(size), see(see) {}

  void Add(const Letter& letter) {
    size = letter.cell.height;
    if (letter.character == U'\n') {
      End();
      return Begin(next + 1);
    }
    const bool isSpace = letter.character == U' ', isWide = letter.character >= Letter::FirstWide;
    const bool isAfterSpace = last == U' ', endsWord = isSpace || isWide || last >= Letter::FirstWide;
    if (endsWord && !isAfterSpace) beforeWord = line;
    if (!isSpace) {
      if (endsWord || isAfterSpace) word = {next, next};
      while (isFull || (line.width > 0 && line.width + letter.cell.width > room)) Break();
    }
    last = letter.character;
    // Spaces at the end count for nothing where they leave the room.
    isFull = isSpace && (isFull || line.width + letter.cell.width > room);
    if (!isFull) Append(line, letter), Append(word, letter);
    ++next;
  }

  // After the last letter.
  void End() { Show(line); }

 private:
  void Begin(size_t first) {
    next = first;
    line = word = {first, first};
    last = 0;
    isFull = false;
  }

  void Break() {
    if (word.begin == line.begin) {
      line.cutsWord = true;
      Show(line);
      line = word = {next, next};
    } else {
      Show(beforeWord);
      line = word;
    }
    isFull = false;
  }

  void Show(Line shown) const {
    if (shown.size == 0) shown.size = size;
    see(shown);
  }

  void Append(Line& part, const Letter& letter) const {
    part.end = next + 1;
    part.width += letter.cell.width;
    part.size = std::max(part.size, letter.cell.height);
  }

  const float room;
  float size;
  const Function& see;
  size_t next = 0;  // the number of the letter that comes
  Line line;
  Line beforeWord;  // the line without its last word and the spaces before that
  Line word;        // the last one
  char32_t last = 0;
  bool isFull = false;  // there are spaces outside the room
};
}  // namespace platform
