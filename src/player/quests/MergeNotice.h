#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace archery {

// Merges a partial notice into the stored records: a new record replaces the one with the same key, or is appended.
template <class Record, class Key>
void mergeByKey(std::vector<std::shared_ptr<Record>>& kept, const std::vector<std::shared_ptr<Record>>& incoming,
                Key Record::*key) {
    for (const auto& record : incoming) {
        if (!record) continue;
        const auto known = std::find_if(kept.begin(), kept.end(),
                                        [&](const auto& old) { return old && (*old).*key == (*record).*key; });
        if (known != kept.end())
            *known = record;
        else
            kept.push_back(record);
    }
}

// Replaces the stored notice by the new one. Within a day or season, entries missing from the new list are kept.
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
