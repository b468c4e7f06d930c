#include "tests/journeys/journey.h"

#include "Classes/application/game_application.h"
#include "engine/file_utils.h"
#include "engine/label.h"
#include "engine/loop.h"
#include "engine/sheet.h"
#include "engine/text_entry.h"
#include "host/keys.h"
#include "tests/support/client_configuration.h"

#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

namespace {

constexpr std::chrono::seconds kPatience{20};
constexpr double kFrame = 0.1; // drawing takes most of the time, so there are few frames

/** What an update would bring: here it names the servers of this journey. */
void writeConfiguration(const std::string& folder, const peers::Peers& servers) {
    std::filesystem::create_directories(folder + "/config");
    std::ofstream(folder + "/config/qk_client.xml") << ClientConfiguration(
        "http://127.0.0.1:" + std::to_string(servers.httpPort()) + "/", servers.listPort());
}

pane::Node* findBelow(pane::Node* node, const std::string& text, int tag) {
    // From the top: what lies above is what the player sees.
    const auto& children = node->children();
    for (size_t i = children.size(); i-- > 0;)
        if (children[i]->visible())
            if (pane::Node* found = findBelow(children[i], text, tag)) return found;
    if (tag >= 0) return node->tag() == tag ? node : nullptr;
    const auto* label = dynamic_cast<pane::Label*>(node);
    return label && label->opacity() > 0 && label->text().find(text) != std::string::npos ? node
                                                                                          : nullptr;
}

} // namespace

Journey::Journey(Options options)
    : options_(std::move(options)), peers_({.httpFolder = options_.served}) {
    writeConfiguration(options_.data, peers_);
}

Journey::~Journey() {
    end();
}

void Journey::start() {
    device_ = std::make_unique<host::DesktopDevice>(options_.data, options_.package);
    pane::Device::install(device_.get());
    Hollowmere::Activity::install(&activity_);
    FileUtils::sharedFileUtils()->setResourceDirectory(options_.package.c_str());
    screen_ = std::make_unique<host::Offscreen>(options_.width, options_.height);
    application_ = std::make_unique<Hollowmere::GameApplication>();
    application_->run();
}

void Journey::end() {
    if (!application_) return;
    pane::Loop::shared().end();
    pass(kFrame);
    screen_.reset();
    application_.reset();
    Hollowmere::Activity::install(nullptr);
    pane::Device::install(nullptr);
}

void Journey::pass(double seconds) {
    screen_->frames(int(std::ceil(seconds / kFrame)), kFrame);
}

bool Journey::waitUntil(const std::function<bool()>& done) {
    const auto end = std::chrono::steady_clock::now() + kPatience;
    while (!done()) {
        if (std::chrono::steady_clock::now() > end) return false;
        pass(kFrame);
        std::this_thread::sleep_for(std::chrono::milliseconds(1)); // for servers and loaders
    }
    return true;
}

pane::Node* Journey::find(const std::string& text) const {
    pane::Screen* screen = pane::Loop::shared().runningScreen();
    if (!screen) return nullptr;
    const bool byTag = text.starts_with('#');
    return findBelow(screen, text, byTag ? atoi(text.c_str() + 1) : -1);
}

bool Journey::tap(const std::string& text) {
    if (!waitUntil([&] { return find(text) != nullptr; })) return false;
    const pane::Node* node = find(text);
    const pane::Size size = node->contentSize();
    const pane::Vec2 middle = node->toWorld({size.width / 2, size.height / 2});
    const pane::View& view = pane::Loop::shared().view();
    const pane::Rect pixel = view.toPixels({middle, {}});
    screen_->tap(pixel.left(), view.frameSize().height - pixel.bottom());
    return true;
}

bool Journey::savePicture(const std::string& name) {
    if (options_.pictures.empty()) return true;
    std::filesystem::create_directories(options_.pictures);
    return screen_->save((options_.pictures + "/" + name + ".png").c_str());
}

bool Journey::step(const std::string& what, const std::string& text) {
    if (what == "start") {
        start();
    } else if (what == "end") {
        end();
    } else if (what == "see") {
        return waitUntil([&] { return find(text) != nullptr; });
    } else if (what == "gone") {
        return waitUntil([&] { return find(text) == nullptr; });
    } else if (what == "tap") {
        return tap(text);
    } else if (what == "type") {
        screen_->type(text.c_str());
        screen_->frames(1);
        return pane::Keyboard::client() != nullptr;
    } else if (what == "key") {
        text == "tab" ? host::pressTab() : host::pressEnter();
        screen_->frames(1);
    } else if (what == "back") {
        screen_->back();
        screen_->frames(1);
    } else if (what == "run") {
        pass(atof(text.c_str()));
    } else if (what == "picture") {
        screen_->untilLoaded();
        screen_->frames(1);
        return savePicture(text);
    } else if (what == "server") {
        return peers_.script().Parse(text);
    } else if (what == "servers") {
        text == "stop" ? peers_.Stop() : peers_.Start();
    } else {
        return false;
    }
    return true;
}

std::string Journey::play(std::istream& text) {
    std::string line;
    for (int number = 1; std::getline(text, line); ++number) {
        if (line.empty() || line.starts_with("# ")) continue;
        const size_t space = line.find(' ');
        const std::string rest = space == line.npos ? "" : line.substr(space + 1);
        if (step(line.substr(0, space), rest)) continue;
        if (screen_) savePicture("failed");
        return "line " + std::to_string(number) + ": " + line;
    }
    return {};
}
