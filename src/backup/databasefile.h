#pragma once

#include "localdb/sql/sql.h"

// What a backup and a restore do with the files of databases. All of it waits for the disk, and throws a
// TransferError or SqlFailed.

void discardDatabase(const QString& file);  // with the files that SQLite keeps beside it

bool isWholeDatabase(const QString& file);

// Refuses a file that is damaged, not one of ours or of the other kind of tablet (see markAsOffline), and
// brings the others to the shape of this version.
void prepareForRestore(const QString& file);

// Refuses while one of these patients is in the middle of an examination or a training day.
void refuseDuringWork(SqlConnection& open, const QList<quint32>& boundPatients);
[[noreturn]] void refuseForWork();

// Puts the prepared file in the place of the open database, which has the path. What this tablet still owes
// to the server stays as it is. No statement comes between, and a kill leaves the old database or the new
// one.
void swapDatabase(SqlConnection& open, const QString& path, const QString& file,
                  const QList<quint32>& boundPatients);
