/*
 * Checks how sounds are decoded, then plays them through AudioSource objects in a world. Without a
 * device, the frames alone decide when a sound has ended. With a Recording, the output goes to a
 * file in real time, so those tests sleep as long as the frames they report. The device must be
 * closed with destroySingletons() before the file is read.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <thread>

#include "engine/audio/AudioSource.h"
#include "engine/base/Files.h"
#include "engine/object/World.h"

using namespace engine;

// Gives the encoded bytes of the file, not samples.
static std::string soundFile(const std::string& name) {
    return readFile(fs::path(SOURCE_DIR) / "content/resources/Sound" / (name + ".ogg")).value();
}

TEST(AudioClip, KnowsItsLengthAndRefusesWhatItCannotPlay) {
    const std::string tap = soundFile("UI/ButtonTap");
    const AudioClip clip(tap);
    EXPECT_NEAR(clip.length(), 0.16, 0.001);
    const auto samples = AudioClip::decode(tap);
    // One value for each moment, so the decoded sound has a single channel.
    EXPECT_EQ(samples.size(), static_cast<size_t>(std::lround(clip.length() * clip.rate())));
    // A peak this high rules out that silence was decoded.
    EXPECT_GT(*std::max_element(samples.begin(), samples.end()), 3000);

    EXPECT_THROW(AudioClip(""), std::runtime_error);
    // The second text has the mark that begins an Ogg page, so the mark alone is not enough.
    EXPECT_THROW(AudioClip("OggS but nothing behind it"), std::runtime_error);

    // The intact parts of a damaged sound are decoded.
    std::string damaged = soundFile("UI/RankUp");
    const size_t whole = AudioClip::decode(damaged).size();
    // Overwrites every seventh byte between a third and half of the file, leaving both ends
    // intact.
    for (size_t i = damaged.size() / 3; i < damaged.size() / 2; i += 7) damaged[i] = static_cast<char>(i);
    const size_t left = AudioClip::decode(damaged).size();
    EXPECT_GT(left, whole / 4);
    EXPECT_LT(left, whole);
}

// Opens a virtual sound card that writes its output to a file.
class Recording {
public:
    Recording() {
        fs::create_directories(m_folder);
        const std::string settings = "[general]\ndrivers = wave\nsample-type = int16\n[wave]\nfile = ";
        writeFile(m_folder / "openal.conf", settings + m_file.string() + "\n");
        // This variable would override the drivers line of the settings file. Both variables have
        // to be right before open() loads the settings.
        unsetenv("ALSOFT_DRIVERS");
        setenv("ALSOFT_CONF", (m_folder / "openal.conf").c_str(), 1);
        if (!AudioOutput::Instance().open()) throw std::runtime_error("no sound card");
    }
    // Deletes the recorded file too, so samples() has to be called while the Recording still
    // exists.
    ~Recording() { fs::remove_all(m_folder); }

    std::vector<int16_t> samples() const {  // once the card is closed
        constexpr size_t Header = 68;
        const std::string bytes = readFile(m_file).value();
        std::vector<int16_t> samples((bytes.size() - Header) / sizeof(int16_t));
        // The file is bytes, so the part behind the header is copied into properly aligned 16-bit
        // values.
        std::memcpy(samples.data(), bytes.data() + Header, samples.size() * sizeof(int16_t));
        return samples;
    }

private:
    // The process number keeps tests that run at the same time apart. The folder is declared first
    // because the file's path is built from it.
    const fs::path m_folder = fs::temp_directory_path() / ("audio-" + std::to_string(getpid()));
    const fs::path m_file = m_folder / "heard.wav";
};

struct AudioSourceTest : testing::Test {
    AudioSource* source(const std::string& sound) {
        auto* source = SceneObject::create(sound)->addComponent<AudioSource>();
        source->clip = std::make_shared<AudioClip>(soundFile(sound));
        return source;
    }
    World world;
};

TEST_F(AudioSourceTest, KeepsTimeWithoutASoundCard) {
    AudioSource* tap = source("UI/ButtonTap");  // 0.16 s
    AudioSource* loop = source("UI/ResultCountPoint");
    AudioSource* slow = source("UI/ButtonTap");
    loop->isLoop = true;
    // Half the pitch doubles the duration to 0.32 s, so this one outlasts the plain tap at 0.2 s
    // and has ended at 1.2 s.
    slow->pitch = 0.5f;
    world.clock().timeScale = 0;  // sounds go on in a frozen game
    for (AudioSource* each : {tap, loop, slow}) each->play();
    world.frame(0.1);
    EXPECT_TRUE(tap->isPlaying());
    world.frame(0.1);
    EXPECT_FALSE(tap->isPlaying());
    EXPECT_TRUE(slow->isPlaying());
    world.frame(1);
    EXPECT_FALSE(slow->isPlaying());
    EXPECT_TRUE(loop->isPlaying());

    loop->object().setActive(false);
    EXPECT_FALSE(loop->isPlaying());
    loop->play();
    EXPECT_FALSE(loop->isPlaying()) << "an object that is off makes no sound";
}

TEST_F(AudioSourceTest, PlaysManySoundsOnADevice) {
    const Recording recording;
    SceneObject::create("ears")->addComponent<AudioListener>();
    std::vector<AudioSource*> sources;
    for (int i = 0; i < 44; ++i) {
        sources.push_back(source(i % 2 ? "UI/ResultCountCoin" : "UI/ButtonTap"));
        // Odd numbers loop and even ones play once, while every third is placed in space, so the
        // kinds occur in all combinations.
        sources.back()->is3D = i % 3 == 0;
        sources.back()->isLoop = i % 2;
        sources.back()->play();
    }
    for (int i = 0; i < 20; ++i) {
        // The device plays in real time and does not follow world.frame, so both are moved on by
        // the same amount.
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        world.frame(0.01);
    }
    EXPECT_FALSE(sources[0]->isPlaying());
    EXPECT_TRUE(sources[1]->isPlaying());
    destroySingletons();  // the device closes after the last voice, whatever the order
    // Stopping a source must also work when its device is gone.
    sources[1]->stop();
}

TEST_F(AudioSourceTest, AShortSoundIsHeardAlthoughTheNextFrameIsLonger) {
    const Recording recording;
    source("UI/ButtonTap")->play();
    // The first frame of 0.2 s is longer than the sound's 0.16 s. By the world's time the sound is
    // over at once, yet the recording must contain it.
    for (const double seconds : {0.2, 0.3}) {
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
        world.frame(seconds);
    }
    destroySingletons();
    EXPECT_GT(std::ranges::max(recording.samples()), 3000);
}

TEST_F(AudioSourceTest, StoppedSoundsFadeOutInsteadOfClicking) {
    const Recording recording;
    std::vector<AudioSource*> sources;
    for (const char* sound : {"UI/DuelMatchSearch", "UI/ItemAll", "UI/DuelResult"}) sources.push_back(source(sound));
    for (AudioSource* source : sources) source->play();
    for (int frame = 0; frame < 60; ++frame) {
        // Stops the sounds after about 0.56 s and leaves 25 frames for the fade and the silence
        // behind it.
        if (frame == 35)
            for (AudioSource* source : sources) source->stop();
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
        world.frame(0.016);
        AudioOutput::Instance().update(0.016);
    }
    destroySingletons();
    const std::vector<int16_t> heard = recording.samples();
    EXPECT_GT(*std::ranges::max_element(heard), 3000);
    // Searches from the end for the last sample that is more than near-silence. Its distance from
    // the end is the length of the silence. Its own level must be low, because a sound cut off at
    // full strength would probably end on a high value.
    const auto last = std::find_if(heard.rbegin(), heard.rend(), [](int sample) { return std::abs(sample) > 1; });
    EXPECT_GT(last - heard.rbegin(), 2000) << "silence must follow";
    EXPECT_LT(std::abs(*last), 300);
}
