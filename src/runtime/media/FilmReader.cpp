#include "runtime/media/FilmReader.h"

#include "runtime/media/AudioDevice.h"
#include "runtime/media/FilmLibraries.h"

namespace rt {

namespace {

constexpr int largestSide = 4096;
constexpr std::size_t longestSound = std::size_t(AudioDevice::rate) * AudioDevice::frameBytes * 600;

const FilmLibraries& av() { return *FilmLibraries::get(); }

// FFmpeg 6 has renamed the field.
std::int64_t durationOf(const auto& frame)
{
    if constexpr (requires { frame.duration; })
        return frame.duration;
    else
        return frame.pkt_duration;
}

// The pictures or the sound of a file.
class Track
{
public:
    // The format is not guessed: some others name further files and addresses to open.
    Track(const std::string& path, AVMediaType kind)
    {
        AVFormatContext* file = nullptr;
        if (av().avformat_open_input(&file, path.c_str(), av().av_find_input_format("mp4"), nullptr) < 0) return;
        file_.reset(file);
        const AVCodec* decoder = nullptr;
        const int index = av().av_find_best_stream(file, kind, -1, -1, &decoder, 0);
        if (index < 0) return;
        codec_.reset(av().avcodec_alloc_context3(decoder));
        codec_->max_pixels = largestSide * largestSide;
        if (av().avcodec_parameters_to_context(codec_.get(), file->streams[index]->codecpar) >= 0 &&
            av().avcodec_open2(codec_.get(), decoder, nullptr) >= 0)
            stream_ = file->streams[index];
    }

    double lengthMs() const { return msOf(stream_->duration); }
    double msOf(std::int64_t stamp) const { return double(stamp) * av_q2d(stream_->time_base) * 1000; }

    FilmPart<AVFrame> next() // none at the end, and where the file breaks off
    {
        FilmPart<AVFrame> frame(av().av_frame_alloc());
        while (stream_) {
            const int answer = av().avcodec_receive_frame(codec_.get(), frame.get());
            if (answer >= 0) return frame;
            if (answer != AVERROR(EAGAIN) || !feed()) break;
        }
        return {};
    }

private:
    bool feed()
    {
        const FilmPart<AVPacket> packet(av().av_packet_alloc());
        while (av().av_read_frame(file_.get(), packet.get()) >= 0) {
            if (packet->stream_index == stream_->index)
                return av().avcodec_send_packet(codec_.get(), packet.get()) >= 0;
            av().av_packet_unref(packet.get());
        }
        return av().avcodec_send_packet(codec_.get(), nullptr) >= 0; // it gives what it still holds
    }

    FilmPart<AVFormatContext> file_;
    FilmPart<AVCodecContext> codec_;
    const AVStream* stream_ = nullptr;
};

FilmPart<SwrContext> resamplerFor(AVFrame& sound)
{
    AVChannelLayout stereo;
    av().av_channel_layout_default(&stereo, 2);
    SwrContext* made = nullptr;
    av().swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, AudioDevice::rate, &sound.ch_layout,
                             AVSampleFormat(sound.format), sound.sample_rate, 0, nullptr);
    FilmPart<SwrContext> resampler(made);
    return made && av().swr_init(made) >= 0 ? std::move(resampler) : nullptr;
}

Bytes waveOf(const Bytes& samples)
{
    Bytes file;
    const auto add = [&](std::string_view tag, std::initializer_list<std::size_t> words) {
        file.insert(file.end(), tag.begin(), tag.end());
        for (const std::size_t word : words)
            for (int shift = 0; shift < 32; shift += 8)
                file.push_back(std::uint8_t(word >> shift));
    };
    constexpr std::size_t rate = AudioDevice::rate, frame = AudioDevice::frameBytes, plain = 1, channels = 2, bits = 16;
    add("RIFF", {36 + samples.size()});
    add("WAVEfmt ", {16, plain | channels << 16, rate, rate * frame, frame | bits << 16});
    add("data", {samples.size()});
    file.insert(file.end(), samples.begin(), samples.end());
    return file;
}

} // namespace

struct FilmReader::State
{
    explicit State(const std::string& path) : track(path, AVMEDIA_TYPE_VIDEO), coming(track.next())
    {
        if (coming) firstStamp = coming->best_effort_timestamp;
    }

    double msOf(const AVFrame& frame) const { return track.msOf(frame.best_effort_timestamp - firstStamp); }

    Frame convert(const AVFrame& from)
    {
        scaler.reset(av().sws_getCachedContext(scaler.release(), from.width, from.height, AVPixelFormat(from.format),
                                               from.width, from.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr,
                                               nullptr));
        if (!scaler) return {0, 0, {}, "unreadable"};
        constexpr std::size_t overshoot = 64; // it writes whole blocks, also at the end of a row
        const int row = from.width * 4;
        const std::size_t size = std::size_t(row) * std::size_t(from.height);
        Frame frame{from.width, from.height, Bytes(size + overshoot), {}};
        std::uint8_t* const planes[4]{frame.pixels.data()};
        const int rows[4]{row};
        av().sws_scale(scaler.get(), from.data, from.linesize, 0, from.height, planes, rows);
        frame.pixels.resize(size);
        return frame;
    }

    Track track;
    FilmPart<AVFrame> coming;
    FilmPart<SwsContext> scaler;
    std::int64_t firstStamp = 0;
    std::optional<double> shownUntil; // ms
};

FilmReader::FilmReader(std::string path) : path_(std::move(path)) {}

FilmReader::~FilmReader() = default;

FilmReader::Frame FilmReader::frameAt(double ms)
{
    if (!FilmLibraries::get()) return {0, 0, {}, "not supported"};
    if (!state_) state_ = std::make_unique<State>(path_);
    State& film = *state_;

    FilmPart<AVFrame> due;
    while (film.coming && film.msOf(*film.coming) <= ms) {
        due = std::exchange(film.coming, film.track.next());
        film.shownUntil = film.msOf(*due) + film.track.msOf(durationOf(*due));
    }
    if (!film.shownUntil) return {0, 0, {}, "unreadable"};
    if (!film.coming && ms >= *film.shownUntil) {
        constexpr double slackMs = 250;
        return {0, 0, {}, *film.shownUntil + slackMs < film.track.lengthMs() ? "unreadable" : "complete"};
    }
    return due ? film.convert(*due) : Frame();
}

Bytes FilmReader::soundTrack() const
{
    if (!FilmLibraries::get()) return {};
    Track track(path_, AVMEDIA_TYPE_AUDIO);
    auto sound = track.next();
    const auto resampler = sound ? resamplerFor(*sound) : nullptr;
    if (!resampler) return {};

    const auto kindOf = [](const AVFrame& one) { return std::pair(one.format, one.ch_layout.nb_channels); };
    const auto kind = kindOf(*sound);
    Bytes samples;
    for (; sound && kindOf(*sound) == kind && samples.size() < longestSound; sound = track.next()) {
        const int room = std::max(av().swr_get_out_samples(resampler.get(), sound->nb_samples), 0);
        const std::size_t filled = samples.size();
        samples.resize(filled + std::size_t(room) * AudioDevice::frameBytes);
        std::uint8_t* to = samples.data() + filled;
        const int made = av().swr_convert(resampler.get(), &to, room,
                                          const_cast<const std::uint8_t**>(sound->extended_data), sound->nb_samples);
        samples.resize(filled + std::size_t(std::max(made, 0)) * AudioDevice::frameBytes);
    }
    return waveOf(samples);
}

} // namespace rt
