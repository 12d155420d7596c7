#include <gtest/gtest.h>

#include <cmath>
#include <thread>

#include "engine/audio/AudioSource.h"
#include "engine/base/Files.h"
#include "engine/object/World.h"

using namespace engine;

static std::string soundFile(const std::string& name) {
    return readFile(fs::path(SOURCE_DIR) / "content/resources/Sound" / (name + ".ogg")).value();
}

TEST(AudioClip, KnowsItsLengthAndRefusesWhatItCannotPlay) {
    const std::string tap = soundFile("UI/ButtonTap");
    const AudioClip clip(tap);
    EXPECT_NEAR(clip.length(), 0.16, 0.001);
    const auto samples = AudioClip::decode(tap);
    EXPECT_EQ(samples.size(), static_cast<size_t>(std::lround(clip.length() * clip.rate())));
    EXPECT_GT(*std::max_element(samples.begin(), samples.end()), 3000);

    EXPECT_THROW(AudioClip(""), std::runtime_error);
    EXPECT_THROW(AudioClip("OggS but nothing behind it"), std::runtime_error);

    // What is left of a damaged sound is played.
    std::string damaged = soundFile("UI/RankUp");
    const size_t whole = AudioClip::decode(damaged).size();
    for (size_t i = damaged.size() / 3; i < damaged.size() / 2; i += 7) damaged[i] = static_cast<char>(i);
    const size_t left = AudioClip::decode(damaged).size();
    EXPECT_GT(left, whole / 4);
    EXPECT_LT(left, whole);
}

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

// Against OpenAL's own empty device: every call is made, nothing is heard.
TEST_F(AudioSourceTest, PlaysManySoundsOnADevice) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    ASSERT_TRUE(AudioOutput::Instance().open());
    SceneObject::create("ears")->addComponent<AudioListener>();
    std::vector<AudioSource*> sources;
    for (int i = 0; i < 44; ++i) {
        sources.push_back(source(i % 2 ? "UI/ResultCountCoin" : "UI/ButtonTap"));
        sources.back()->is3D = i % 3 == 0;
        sources.back()->isLoop = i % 2;
        sources.back()->play();
    }
    for (int i = 0; i < 20; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        world.frame(0.01);
    }
    EXPECT_FALSE(sources[0]->isPlaying());
    EXPECT_TRUE(sources[1]->isPlaying());
    destroySingletons();  // the device closes after the last voice, whatever the order
    sources[1]->stop();
}
