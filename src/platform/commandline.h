#pragma once

#include <QCommandLineParser>
#include <QCoreApplication>

#include "platform/log.h"
#include "platform/text.h"

// The options of a program. It gives up with one line when something is wrong with them.
class CommandLine : public QCommandLineParser {
public:
    // `required` must be given, and `restCount` arguments beyond the options.
    CommandLine(const QList<QCommandLineOption>& options, const QStringList& required, const QString& usage,
                int restCount = 0)
        : m_usage(u" Usage: "_s + usage) {
        addOptions(options);
        if (!parse(QCoreApplication::arguments())) giveUp(errorText() + m_usage);
        for (const QCommandLineOption& option : options)
            if (!option.valueName().isEmpty() && isSet(option) && value(option).isEmpty())
                giveUp(format(u"--{0} needs a value.", option.names().first()) + m_usage);
        bool isWhole = positionalArguments().size() == restCount;
        for (const QString& name : required) isWhole &= isSet(name);
        if (!isWhole) giveUp(m_usage.trimmed());
    }

    double number(const QString& name, double least, double most) const {
        bool isNumber;
        double number = value(name).toDouble(&isNumber);
        if (!isNumber || number < least || number > most)
            giveUp(format(u"--{0} takes a number from {1} to {2}.", name, least, most) + m_usage);
        return number;
    }

private:
    QString m_usage;
};
