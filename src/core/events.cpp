/*
 * Dispatches a command, and logs an error if an "_OPEN" one isn't taken.
 */
#include "core/events.h"

#include "core/logger.h"

void sendCommand(QLatin1StringView command, const Payload& param) {
    if (!PanelEventsCenter::sNotifier.DispatchCmd(command, param) && command.endsWith("_OPEN"_L1))
        Logger::LogError(u"No screen hears "_s + command);
}
