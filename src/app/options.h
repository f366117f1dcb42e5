#pragma once

#include <QString>
#include <QStringList>

// The command line of the programs around the application.
struct Options {
    QString data;        // all folders of the application below this one
    QString settings;    // the clinic's settings file
    QString clinicHost;  // in place of the configured clinic server
    int clinicPort = 0;
    QStringList rest;  // what the program takes beyond the options

    // Ends the program with one line and status 2 when the command line is wrong.
    static Options parse(const QString& usage, int restCount = 0);
};
