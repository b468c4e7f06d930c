#pragma once

namespace pane {

/** Base of the application. One instance; it registers itself. */
class App {
public:
    App();
    virtual ~App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;
    static App* shared();

    /** Launches the application. Returns false if that failed and nothing will be shown. */
    bool run() { return launch(); }

    virtual bool launch() = 0;
    virtual void enterBackground() = 0;
    virtual void enterForeground() = 0;
    virtual void setFrameInterval(double seconds);
    virtual int language() const { return 0; }
    virtual int platform() const { return 0; }
    /** The loop calls it when it shuts everything down. */
    virtual void exitCleanUp() {}
    /** Plays the click sound of menu items. */
    virtual unsigned PlaySound(const char* name, bool loop) { return 0; }
};

} // namespace pane
