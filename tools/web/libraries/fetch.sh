#!/bin/bash
# Gets the sources of the libraries from Debian. usage: tools/web/libraries/fetch.sh FOLDER
# sources.txt pins each library's own release. Debian's corrections to it are the newest: a mirror keeps no others.
set -euo pipefail
list=$(realpath "$(dirname "$0")/sources.txt")
cmp -s "$list" "$1/fetched" && exit
rm -rf "$1"
mkdir -p "$1/packages" "$1/lists/partial"
cd "$1"

# Lists of its own, so that the system's stay as they are. The releases are those of Debian 12, also on a newer one.
here=$(. /etc/os-release && echo "$VERSION_CODENAME")
debian() { sed "$1; s/\b$here\b/bookworm/g" "$2" 2> /dev/null || true; } # a machine has one of the two
debian 's/^Types:.*/Types: deb-src/' /etc/apt/sources.list.d/debian.sources > debian.sources
debian '/^deb .*debian/!d; s/^deb /deb-src /' /etc/apt/sources.list > debian.list
mkdir -p parts && mv debian.sources debian.list parts
cat > apt.conf << END
Dir::Etc::sourcelist "/dev/null";
Dir::Etc::sourceparts "$PWD/parts";
Dir::State::lists "$PWD/lists";
APT::Sandbox::User "root";
Acquire::Retries "5";
END
export APT_CONFIG=$PWD/apt.conf
apt-get -qq update

# The newest version that is really there; lists name some that are not.
download() {
    local version
    for version in $(apt-cache madison "$1" | awk '{ print $3 }' | sort -urV); do
        apt-get -qq source --download-only "$1=$version" 2> "$1.log" && return
    done
    cat "$1.log" >&2
    echo "The sources of $1 can't be had from this Debian mirror." >&2
    return 1
}

cd packages
while read -r package release digest; do
    download "$package"
    found=$(ls "$package"_*.orig.tar.?z* | grep -v asc)
    read -r actual _ < <(sha256sum "$found")
    if [ "$actual" != "$digest" ]; then
        cat >&2 << END
$package is not the release that the game was tried with ($release). If it builds and plays with this one,
write into $list:
$package $(sed 's/.*_\(.*\)\.orig.*/\1/' <<< "$found") $actual
END
        exit 1
    fi
    if [ "$package" = llvm-toolchain-19 ]; then # of which the C++ library is a small part
        mkdir unpacking
        tar -xJf "$found" -C unpacking --strip-components 1 --wildcards '*/libcxx/include/*' '*/libcxx/src/*' \
            '*/libcxx/vendor/*' '*/libcxxabi/src/*' '*/libcxxabi/include/*' '*/libunwind/src/*' '*/libunwind/include/*'
    else
        dpkg-source --no-check -x "$package"_*.dsc unpacking > /dev/null
    fi
    mv unpacking "../$package"
done < "$list"
cd ..
rm -r packages lists
cp "$list" fetched
