#include "content/sound/Tape.h"

#include "runtime/value/Error.h"

#include <numbers>
#include <sndfile.h>

namespace content::sound {

namespace {

// --- The hall: eight echoes that feed themselves and lose their brightness, then two that smear them

class Echo
{
public:
    Echo(double length, double back, double damping) : line_(std::size_t(length)), back_(back), damping_(damping) {}
    double next(double in)
    {
        double& old = line_[place_];
        const double out = old;
        dull_ += (out - dull_) * (1 - damping_);
        old = in + dull_ * back_;
        if (++place_ == line_.size()) place_ = 0;
        return out;
    }

private:
    Wave line_;
    double back_, damping_, dull_ = 0;
    std::size_t place_ = 0;
};

class Smear
{
public:
    explicit Smear(double length) : line_(std::size_t(length)) {}
    double next(double in)
    {
        double& old = line_[place_];
        const double out = old - in;
        old = in + old * 0.5;
        if (++place_ == line_.size()) place_ = 0;
        return out;
    }

private:
    Wave line_;
    std::size_t place_ = 0;
};

constexpr std::array echoes{1116.0, 1188.0, 1277.0, 1356.0, 1422.0, 1491.0, 1557.0, 1617.0}; // samples apart
constexpr std::array smears{556.0, 341.0};
constexpr double otherSide = 23;
constexpr double lastEcho = 0.8; // seconds, after which nobody hears more of it

// --- The container of the file is cut into pages. Their stream has a random number, which stands under their checksum.

constexpr std::size_t numberAt = 14, checksumAt = 22, tableAt = 26;

std::uint32_t checksum(std::span<const std::uint8_t> page)
{
    std::uint32_t sum = 0;
    for (const auto byte : page) {
        sum ^= std::uint32_t(byte) << 24;
        for (int bit = 0; bit < 8; ++bit)
            sum = sum << 1 ^ (sum >> 31 ? 0x04C11DB7u : 0u);
    }
    return sum;
}

void nameStream(rt::Bytes& file, std::uint32_t number)
{
    const auto put = [](std::span<std::uint8_t> page, std::size_t at, std::uint32_t value) {
        for (std::size_t i = 0; i < 4; ++i)
            page[at + i] = std::uint8_t(value >> 8 * i);
    };
    for (std::size_t begin = 0; begin < file.size();) {
        const std::size_t parts = file[begin + tableAt];
        std::size_t size = tableAt + 1 + parts;
        for (std::size_t i = 0; i < parts; ++i)
            size += file[begin + tableAt + 1 + i];
        const std::span page(&file[begin], size);
        put(page, numberAt, number);
        put(page, checksumAt, 0);
        put(page, checksumAt, checksum(page));
        begin += size;
    }
}

// --- A file in memory, as the encoder wants it

struct Memory
{
    rt::Bytes bytes;
    sf_count_t place = 0;

    static sf_count_t size(void* self) { return sf_count_t(static_cast<Memory*>(self)->bytes.size()); }
    static sf_count_t tell(void* self) { return static_cast<Memory*>(self)->place; }
    static sf_count_t seek(sf_count_t to, int from, void* self)
    {
        auto& memory = *static_cast<Memory*>(self);
        return memory.place = to + (from == SEEK_CUR ? memory.place : from == SEEK_END ? size(self) : 0);
    }
    static sf_count_t read(void*, sf_count_t, void*) { return 0; }
    static sf_count_t write(const void* data, sf_count_t count, void* self)
    {
        auto& memory = *static_cast<Memory*>(self);
        const auto end = std::size_t(memory.place + count);
        if (memory.bytes.size() < end) memory.bytes.resize(end);
        std::memcpy(&memory.bytes[std::size_t(memory.place)], data, std::size_t(count));
        memory.place += count;
        return count;
    }
};

} // namespace

Tape::Tape(double seconds, bool isLoop) : isLoop_(isLoop)
{
    for (auto& side : sides_)
        side.resize(std::size_t(std::lround(seconds * rate)));
}

void Tape::add(const Wave& wave, double at, double volume, double side)
{
    const double angle = (side + 1) * std::numbers::pi / 4;
    const std::array shares{std::cos(angle) * volume, std::sin(angle) * volume};
    auto place = std::size_t(std::lround(at * rate));
    const auto length = isLoop_ ? sides_[0].size() : std::max(sides_[0].size(), place + wave.size());
    for (auto& side : sides_)
        side.resize(length);
    for (const double value : wave) {
        for (std::size_t i = 0; i < 2; ++i)
            sides_[i][place % length] += value * shares[i];
        ++place;
    }
}

void Tape::addRoom(double share, double size)
{
    if (!isLoop_)
        for (Wave& side : sides_)
            side.resize(side.size() + std::size_t(lastEcho * size * rate));
    for (std::size_t i = 0; i < 2; ++i) {
        std::vector<Echo> all;
        for (const double length : echoes)
            all.emplace_back((length + otherSide * double(i)) * size, 0.84, 0.35);
        std::vector<Smear> last;
        for (const double length : smears)
            last.emplace_back((length + otherSide * double(i)) * size);
        const Wave dry = sides_[i];
        const std::size_t before = std::min(dry.size(), std::size_t(4 * rate));
        for (int pass = isLoop_ ? 0 : 1; pass < 2; ++pass) { // a loop's hall still rings from its end
            for (std::size_t j = pass == 0 ? dry.size() - before : 0; j < dry.size(); ++j) {
                double wet = 0;
                for (auto& echo : all)
                    wet += echo.next(dry[j]);
                for (auto& smear : last)
                    wet = smear.next(wet);
                if (pass == 1) sides_[i][j] = dry[j] + wet * share / double(echoes.size());
            }
        }
    }
}

rt::Bytes Tape::ogg(double quality) const
{
    std::vector<float> frames(sides_[0].size() * 2);
    for (std::size_t i = 0; i < frames.size(); ++i)
        frames[i] = float(sides_[i % 2][i / 2]);

    Memory memory;
    SF_VIRTUAL_IO access{&Memory::size, &Memory::seek, &Memory::read, &Memory::write, &Memory::tell};
    SF_INFO format{.frames = 0,
                   .samplerate = rate,
                   .channels = 2,
                   .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS,
                   .sections = 0,
                   .seekable = 0};
    auto* file = sf_open_virtual(&access, SFM_WRITE, &format, &memory);
    if (!file) throw rt::Error(std::string("no sound can be written: ") + sf_strerror(nullptr));
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr std::size_t portion = 4096; // the encoder keeps a long write on its stack
    for (std::size_t from = 0; from < frames.size(); from += portion * 2)
        sf_writef_float(file, &frames[from], sf_count_t(std::min(portion, (frames.size() - from) / 2)));
    sf_close(file);
    nameStream(memory.bytes, 1);
    return std::move(memory.bytes);
}

} // namespace content::sound
