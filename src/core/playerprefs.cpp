#include "core/playerprefs.h"

#include "platform/preferences.h"

StoredInt::operator int() const { return Preferences::integer(QString::fromLatin1(key), fallback); }
void StoredInt::operator=(int value) const { Preferences::set(QString::fromLatin1(key), value); }

StoredText::operator QString() const {
    return Preferences::text(QString::fromLatin1(key), QString::fromLatin1(fallback));
}
void StoredText::operator=(const QString& value) const { Preferences::set(QString::fromLatin1(key), value); }

bool PlayerPrefsTool::MusicState() { return StoredInt{"MUSIC_STATE", 1} == 1; }

int PlayerPrefsTool::OFFLINE_Cache_Train_Sort() {
    constexpr StoredInt next{"OFFLINE_CACHE_TRAIN_SORT"};
    int sort = next;
    next = sort + 1;
    return sort;
}
