#include "content/sound/Score.h"

#include "runtime/value/Error.h"

#include <numbers>

namespace content::sound {

namespace {

constexpr std::array steps{0, 0, 2, 4, 5, 7, 9}; // half tones from 1

struct Note
{
    double at = 0, beats = 0;
    int figure = 0, octave = 0; // figure 0: a rest
    bool slides = false, trembles = false;
};

std::vector<Note> read(std::string_view line, double& at)
{
    std::vector<Note> notes;
    double length = 1;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const char sign = line[i];
        if (sign == '(') {
            const auto inside = line.substr(i, line.find(')', i) - i);
            length =
                1.0 / double(std::ranges::count_if(inside, [](char c) { return c == '-' || (c >= '0' && c <= '9'); }));
        } else if (sign == ')') {
            length = 1;
        } else if (sign >= '0' && sign <= '6') {
            notes.push_back({.at = at, .beats = length, .figure = sign - '0'});
            at += length;
        } else if (sign == '-' && !notes.empty()) {
            notes.back().beats += length;
            at += length;
        } else if ((sign == ',' || sign == '\'') && !notes.empty()) {
            notes.back().octave += sign == ',' ? -1 : 1;
        } else if (sign == '/' && !notes.empty()) {
            notes.back().slides = true;
        } else if (sign == '~' && !notes.empty()) {
            notes.back().trembles = true;
        } else if (sign != ' ' && sign != '|') {
            throw rt::Error("no note: " + std::string(1, sign));
        }
    }
    return notes;
}

double pitchOf(const Score& score, const Part& part, int figure, int octave)
{
    return score.tonic * std::exp2(steps[std::size_t(figure)] / 12.0 + octave + part.octave);
}

double toneBelow(const Score& score, const Part& part, const Note& note)
{
    if (note.figure == 1) return pitchOf(score, part, 6, note.octave - 1);
    return pitchOf(score, part, note.figure == 5 ? 3 : note.figure - 1, note.octave);
}

double accentOf(double at)
{
    constexpr std::array beats{1.0, 0.75, 0.85, 0.75};
    constexpr double between = 0.6, slack = 0.01;
    const double beat = std::floor(at + slack);
    return at - beat > slack ? between : beats[std::size_t(beat) % beats.size()];
}

void play(Tape& tape, Dice& dice, const Score& score, const Part& part, const Note& note, double from)
{
    constexpr double again = 0.07; // seconds from one pluck to the next
    const double pitch = pitchOf(score, part, note.figure, note.octave), seconds = note.beats * score.beat;
    const double early = dice.between(0, 0.012), touch = dice.between(0.88, 1); // no machine plays
    const double at = (from + note.at) * score.beat + early, volume = part.volume * touch * accentOf(note.at);
    const int plucks = note.trembles ? std::max(1, int(seconds / again)) : 1;
    for (int i = 0; i < plucks; ++i) {
        const Wave wave = part.instrument(dice, pitch, seconds / plucks + part.ringing);
        const double swelling = plucks == 1 ? 1 : 0.3 + 0.3 * std::sin(std::numbers::pi * (i + 0.5) / plucks);
        tape.add(note.slides ? slid(wave, toneBelow(score, part, note) / pitch) : wave, at + again * i,
                 volume * swelling, part.side);
    }
}

} // namespace

Tape play(const Score& score)
{
    Tape tape(score.beats * score.beat, true);
    Dice dice(score.name);
    for (const auto& part : score.parts) {
        double length = 0;
        const auto notes = read(part.notes, length);
        for (int time = 0; time < part.times; ++time)
            for (const Note& note : notes)
                if (note.figure) play(tape, dice, score, part, note, part.from + time * length);
    }
    tape.addRoom(score.room, 1.4);
    return tape;
}

} // namespace content::sound
