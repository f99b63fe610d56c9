/*
 * Listens to the log while it is enabled and draws the latest lines in a panel. HandleLog filters
 * and stores what the listener hears, and GetRecentLogs joins it for drawing.
 */
#include "tutorial/RuntimeLogCollector.h"
#include "platform/DebugPanel.h"

DESCRIBE(RuntimeLogCollector);

void RuntimeLogCollector::Enabled() {
    logBuffer_.clear();
    hasFailed_ = false;
    ear_.emplace([this](Log::Level type, const std::string& line) { HandleLog(type, line); });
}

void RuntimeLogCollector::HandleLog(Log::Level type, const std::string& line) {
    // After an error nothing more is taken in until Enabled clears the flag.
    if (hasFailed_ || type == Log::Level::Warning) return;
    hasFailed_ = type == Log::Level::Error;
    logBuffer_.push_back((hasFailed_ ? "[Error] " : "[Log] ") + line);
    // An eighth line pushes out the oldest.
    if (logBuffer_.size() > maxLogCount) logBuffer_.pop_front();
}

std::string RuntimeLogCollector::GetRecentLogs() const {
    std::string all;
    for (const std::string& line : logBuffer_) all += (all.empty() ? "" : "\n") + line;
    return all;
}

void RuntimeLogCollector::OnDebugPanel() {
    DebugPanel::Begin({10, DebugPanel::ScreenSize().y - 230}, DebugPanel::ScreenSize().x / 2);
    DebugPanel::Say(GetRecentLogs());
    DebugPanel::End();
}
