#include "app/options.h"

#include "platform/log.h"
#include "platform/text.h"

Options Options::parse(const QStringList& arguments, const char* usage, int restCount) {
    Options options;
    for (qsizetype i = 1; i < arguments.size(); ++i) {
        const QString& argument = arguments[i];
        if (!argument.startsWith(u"--"_s)) {
            options.rest += argument;
            continue;
        }
        QString value = arguments.value(++i);
        if (argument == u"--data"_s)
            options.data = value;
        else if (argument == u"--settings"_s)
            options.settings = value;
        else if (argument == u"--clinic"_s) {
            options.clinicHost = value.section(u':', 0, -2);
            options.clinicPort = value.section(u':', -1).toInt();
            if (options.clinicHost.isEmpty() || options.clinicHost.contains(u':') ||
                options.clinicPort <= 0 || options.clinicPort > 65535)
                giveUp(u"--clinic takes HOST:PORT, not \""_s + value + u"\"."_s);
        } else
            giveUp(format(u"Unknown option {0}. Usage: {1}", argument, usage));
        if (value.isEmpty()) giveUp(argument + u" needs a value."_s);
    }
    if (options.rest.size() != restCount) giveUp(u"Usage: "_s + QString::fromUtf8(usage));
    return options;
}
