/*
 * Checks Ogg Vorbis sounds held in memory and decodes them to 16-bit samples with libvorbisfile,
 * which reads the bytes through OggReader's callbacks. The constructor opens a sound only to check
 * its format and length, and keeps it compressed. decode() opens the bytes again with a reader of
 * its own, so calls on different threads share no position.
 */
#include "engine/audio/AudioClip.h"

#include <vorbis/vorbisfile.h>

#include <cstring>
#include <stdexcept>

namespace engine {

static const AssetKind<AudioClip> s_clips({".ogg"}, [](const std::string& bytes, const std::string&) {
    return std::make_shared<AudioClip>(bytes);
});

namespace {

// An opened Ogg file in memory.
class OggReader {
public:
    // Keeps a reference, so the bytes must outlive the reader. The library stores this object's
    // address for its callbacks, which is why the reader must not be copied.
    explicit OggReader(const std::string& bytes) : m_bytes(bytes) {
        const ov_callbacks callbacks{read, seek, nullptr, tell};
        if (ov_open_callbacks(this, &m_file, nullptr, 0, callbacks) != 0)
            throw std::runtime_error("not an Ogg Vorbis sound");
    }
    ~OggReader() { ov_clear(&m_file); }
    OggReader(const OggReader&) = delete;

    OggVorbis_File* file() { return &m_file; }

private:
    // Works like fread: returns the number of whole items, and 0 at the end of the data.
    static size_t read(void* to, size_t size, size_t count, void* self) {
        auto& reader = *static_cast<OggReader*>(self);
        const size_t taken = std::min(size * count, reader.m_bytes.size() - reader.m_offset);
        std::memcpy(to, reader.m_bytes.data() + reader.m_offset, taken);
        reader.m_offset += taken;
        return taken / size;
    }
    static int seek(void* self, ogg_int64_t offset, int from) {
        auto& reader = *static_cast<OggReader*>(self);
        const auto size = static_cast<ogg_int64_t>(reader.m_bytes.size());
        const ogg_int64_t start = from == SEEK_SET   ? 0
                                  : from == SEEK_END ? size
                                                     : static_cast<ogg_int64_t>(reader.m_offset);
        // A target outside the data is refused and the offset stays as it was. The offset thus
        // never exceeds the size, and the subtraction in read() cannot wrap around.
        if (start + offset < 0 || start + offset > size) return -1;
        reader.m_offset = static_cast<size_t>(start + offset);
        return 0;
    }
    static long tell(void* self) { return static_cast<long>(static_cast<OggReader*>(self)->m_offset); }

    const std::string& m_bytes;
    size_t m_offset = 0;
    OggVorbis_File m_file{};
};

}  // namespace

AudioClip::AudioClip(std::string ogg) : m_ogg(std::make_shared<const std::string>(std::move(ogg))) {
    OggReader reader(*m_ogg);
    const vorbis_info* info = ov_info(reader.file(), -1);
    // Chained streams may differ in channels and rate, but a clip has only one of each.
    if (ov_streams(reader.file()) != 1) throw std::runtime_error("several sounds in one file");
    if (info->channels > 2) throw std::runtime_error("more than two channels");
    if (info->rate < 8000 || info->rate > 96000) throw std::runtime_error("unusual sample rate");
    m_channels = info->channels;
    m_rate = static_cast<int>(info->rate);
    m_length = ov_time_total(reader.file(), -1);
    // Written as a negation so that NaN is refused as well; the library's error codes are negative
    // and fail, too.
    if (!(m_length > 0 && m_length <= LongestSeconds)) throw std::runtime_error("empty, or longer than ten minutes");
}

std::vector<int16_t> AudioClip::decode(const std::string& ogg) {
    OggReader reader(ogg);
    // The library counts samples per channel: two seconds of stereo at 44100 are 88200, which
    // makes 176400 values.
    const auto total = ov_pcm_total(reader.file(), -1) * ov_info(reader.file(), -1)->channels;
    std::vector<int16_t> samples(static_cast<size_t>(total));
    size_t done = 0;
    while (done < samples.size()) {
        const size_t left = (samples.size() - done) * sizeof(int16_t);
        // Asks for little-endian, two-byte, signed samples. A call may return less than requested,
        // hence the loop.
        const long bytes = ov_read(reader.file(), reinterpret_cast<char*>(samples.data() + done),
                                   static_cast<int>(std::min<size_t>(left, 1 << 16)), 0, sizeof(int16_t), 1, nullptr);
        // A gap in the data: the next call continues behind it.
        if (bytes == OV_HOLE) continue;
        if (bytes <= 0) break;
        done += static_cast<size_t>(bytes) / sizeof(int16_t);
    }
    // Gaps or an early end leave fewer samples than announced, and the unused rest would be heard
    // as silence.
    samples.resize(done);
    return samples;
}

}  // namespace engine
