/*
 * Turns the command line into Options and ends the program through giveUp when the clinic address
 * does not split into a host and a port.
 */
#include "app/options.h"

#include "platform/commandline.h"

Options Options::parse(const QString& usage, int restCount) {
    const CommandLine line(
        {{u"data"_s, {}, u"DIR"_s}, {u"settings"_s, {}, u"FILE"_s}, {u"clinic"_s, {}, u"HOST:PORT"_s}}, {},
        usage, restCount);
    const QString clinic = line.value(u"clinic"_s);
    const Options options{
        .data = line.value(u"data"_s),
        .settings = line.value(u"settings"_s),
        .clinicHost = clinic.section(u':', 0, -2),
        .clinicPort = clinic.section(u':', -1).toInt(),
        .rest = line.positionalArguments(),
    };
    // The split is at the last colon: "clinic:8080" gives "clinic" and 8080. Without a colon the
    // host is empty, and "a:b:80" leaves a colon in the host, so both are refused. An absent
    // option passes, with port 0.
    if (!clinic.isEmpty() && (options.clinicHost.isEmpty() || options.clinicHost.contains(u':') ||
                              options.clinicPort <= 0 || options.clinicPort > 65535))
        giveUp(u"--clinic takes HOST:PORT, not \""_s + clinic + u"\"."_s);
    return options;
}
