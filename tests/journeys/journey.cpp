#include "tests/journeys/journey.h"

#include "Classes/game_application.h"
#include "engine/file_utils.h"
#include "engine/label.h"
#include "engine/loop.h"
#include "engine/sheet.h"
#include "engine/text_entry.h"

#include <filesystem>
#include <fstream>

namespace {

constexpr double kPatience = 20; // real seconds

/** What an update would bring: here it names the servers of this journey. */
void writeConfiguration(const std::string& folder, const peers::Peers& servers) {
    std::filesystem::create_directories(folder + "/config");
    std::ofstream(folder + "/config/qk_client.xml")
        << "<client><svrlist_net address=\"127.0.0.1\" port=\"" << servers.listPort()
        << "\"/><Download Url=\"http://127.0.0.1:" << servers.httpPort() << "/\"/></client>";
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
    screen_->until([] { return pane::Loop::shared().ended(); });
    screen_.reset();
    application_.reset();
    Hollowmere::Activity::install(nullptr);
    pane::Device::install(nullptr);
}

pane::Node* Journey::find(const std::string& text) const {
    pane::Screen* screen = pane::Loop::shared().runningScreen();
    if (!screen) return nullptr;
    const bool byTag = text.starts_with('#');
    return findBelow(screen, text, byTag ? atoi(text.c_str() + 1) : -1);
}

bool Journey::tap(const std::string& text) {
    if (!screen_->until([&] { return find(text) != nullptr; }, kPatience)) return false;
    const pane::Node* node = find(text);
    const pane::Size size = node->contentSize();
    const pane::Vec2 middle = node->toWorld({size.width / 2, size.height / 2});
    const pane::View& view = pane::Loop::shared().view();
    const pane::Rect pixel = view.toPixels({middle, {}});
    screen_->tap(pixel.left(), view.frameSize().height - pixel.bottom());
    return true;
}

bool Journey::step(const std::string& what, const std::string& text) {
    if (what == "start") {
        start();
    } else if (what == "end") {
        end();
    } else if (what == "see") {
        return screen_->until([&] { return find(text) != nullptr; }, kPatience);
    } else if (what == "gone") {
        return screen_->until([&] { return find(text) == nullptr; }, kPatience);
    } else if (what == "tap") {
        return tap(text);
    } else if (what == "type") {
        screen_->type(text.c_str());
        screen_->frames(1);
        return pane::Keyboard::client() != nullptr;
    } else if (what == "back") {
        screen_->back();
        screen_->frames(1);
    } else if (what == "run") {
        screen_->frames(int(atof(text.c_str()) * 30));
    } else if (what == "picture") {
        screen_->untilLoaded();
        screen_->frames(1);
        if (options_.pictures.empty()) return true;
        std::filesystem::create_directories(options_.pictures);
        return screen_->save((options_.pictures + "/" + text + ".png").c_str());
    } else if (what == "server") {
        return peers_.script().Parse(text);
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
        if (screen_ && !options_.pictures.empty())
            screen_->save((options_.pictures + "/failed.png").c_str());
        return "line " + std::to_string(number) + ": " + line;
    }
    return {};
}
