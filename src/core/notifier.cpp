/*
 * Keeps a list of handlers for each event name and calls them from the newest to the oldest.
 * Changes to a list are queued and applied by Flush around a dispatch, so the round in progress
 * isn't disturbed.
 */
#include "core/notifier.h"

void EventArguments::Remove(const Eventhandler& handler) const { sender->Remove(type, handler); }

void Notifier::Regist(QLatin1StringView type, const Eventhandler& handler) {
    if (handler) mMap[type].RemoveDelay(handler).AddDelay(handler);
}

void Notifier::Remove(QLatin1StringView type, const Eventhandler& handler) {
    auto event = mMap.find(type);
    if (handler && event != mMap.end()) event->second.RemoveDelay(handler);
}

void Notifier::RemoveAll(QLatin1StringView type) {
    auto event = mMap.find(type);
    if (event != mMap.end()) event->second.ClearArray();
}

bool Notifier::DispatchCmd(QLatin1StringView type, const Payload& param) {
    auto event = mMap.find(type);
    if (event == mMap.end()) return false;
    // Stays valid while handlers register new names, because unordered_map doesn't move its
    // elements when it grows.
    auto& listeners = event->second;
    listeners.Flush();
    bool isHeard = false;
    {
        // A copy: a handler may dispatch the same event, and that applies waiting changes to the list.
        const XList<Eventhandler> present = listeners;
        const EventArguments arguments{param, this, type};
        for (qsizetype i = present.size(); i-- > 0;) {
            // Asked before the call, since the handler may destroy its own object; the second test
            // then drops it from the list.
            isHeard |= present.at(i).alive();
            present.at(i)(arguments);
            if (!present.at(i).alive()) listeners.RemoveDelay(present.at(i));
        }
    }
    listeners.Flush();
    return isHeard;
}
