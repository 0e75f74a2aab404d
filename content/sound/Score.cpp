#include "content/sound/Score.h"

#include "runtime/value/Error.h"

namespace content::sound {

namespace {

constexpr std::array steps{0, 0, 2, 4, 5, 7, 9}; // half tones from 1

struct Note
{
    double at = 0, beats = 0;
    int figure = 0, octave = 0; // figure 0: a rest
};

std::vector<Note> read(std::string_view line)
{
    std::vector<Note> notes;
    double at = 0, length = 1;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const char sign = line[i];
        if (sign == '(') {
            const auto inside = line.substr(i, line.find(')', i) - i);
            length =
                1.0 / double(std::ranges::count_if(inside, [](char c) { return c == '-' || (c >= '0' && c <= '9'); }));
        } else if (sign == ')') {
            length = 1;
        } else if (sign >= '0' && sign <= '6') {
            notes.push_back({at, length, sign - '0', 0});
            at += length;
        } else if (sign == '-' && !notes.empty()) {
            notes.back().beats += length;
            at += length;
        } else if ((sign == ',' || sign == '\'') && !notes.empty()) {
            notes.back().octave += sign == ',' ? -1 : 1;
        } else if (sign != ' ' && sign != '|') {
            throw rt::Error("no note: " + std::string(1, sign));
        }
    }
    return notes;
}

} // namespace

Tape play(const Score& score)
{
    Tape tape(score.beats * score.beat, true);
    Dice dice(score.name);
    for (const auto& part : score.parts) {
        for (const auto& [at, beats, figure, octave] : read(part.notes)) {
            if (!figure) continue;
            const double pitch = score.tonic * std::exp2(steps[std::size_t(figure)] / 12.0 + octave + part.octave);
            const double early = dice.between(0, 0.012), touch = dice.between(0.88, 1); // no machine plays
            tape.add(part.instrument(dice, pitch, beats * score.beat + part.ringing), at * score.beat + early,
                     part.volume * touch, part.side);
        }
    }
    tape.addRoom(score.room, 1.4);
    return tape;
}

} // namespace content::sound
