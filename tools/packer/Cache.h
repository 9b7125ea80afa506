#pragma once

#include "packer/Files.h"

#include <functional>

namespace packer {

/// Finished work, kept outside the checkout under a digest of all that it was made from. Since a name stands for its
/// content, any number of checkouts and processes share one cache, nothing in it goes stale, and it may be deleted
/// between two runs.
class Cache {
public:
    explicit Cache(Path folder);
    /// "mirels-potions/workshop" in the user's cache folder.
    static Path usualFolder();

    /// Where the thing that is made from `recipe` lies, or will lie.
    Path place(std::string_view recipe, std::string_view extension) const;

    /// Runs `work` while no other process does so with this cache: who comes second waits, and finds the work done.
    void alone(const std::function<void()>& work) const;

private:
    Path _folder;
};

} // namespace packer
