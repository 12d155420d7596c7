#pragma once

#include "core/MergeByKey.h"

namespace archery {

// The later notice is the state in force. Within the same day or season, entries that its list leaves out stay.
template <class Notice, class Period, class Record, class Key>
void mergeNotice(std::shared_ptr<Notice>& kept, const std::shared_ptr<Notice>& packet, Period Notice::*period,
                 std::vector<std::shared_ptr<Record>> Notice::*list, Key Record::*key) {
    std::vector<std::shared_ptr<Record>> merged;
    if (kept && (*kept).*period == (*packet).*period) merged = std::move((*kept).*list);
    mergeByKey(merged, (*packet).*list, key);
    kept = packet;
    (*kept).*list = std::move(merged);
}

}  // namespace archery
