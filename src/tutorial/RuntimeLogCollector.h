#pragma once
#include "platform/Component.h"
#include "platform/Log.h"
#include <deque>
#include <optional>

// Keeps the last lines of the log at hand, but no warnings. The first error is the last line: what led to it stands before it.
class RuntimeLogCollector : public Component {
    DESCRIBED(RuntimeLogCollector)
    static constexpr std::size_t maxLogCount = 7;

    std::string GetRecentLogs() const;              // the oldest first
    void Enabled() override;                        // begins anew
    void Disabled() override { ear_.reset(); }      // lines that nobody hears cost nothing
    void OnDebugPanel() override;

private:
    void HandleLog(Log::Level type, const std::string& line);
    std::deque<std::string> logBuffer_;
    std::optional<Log::Listener> ear_;
    bool hasFailed_ = false;
};
