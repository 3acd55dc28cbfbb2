#!/usr/bin/env bash
# Finds pages that name a file, or lead to a page or heading, that isn't there. A test runs it with the folder of what
# the build generates.
cd "$(dirname "$0")/.." || exit 1
generated=$1
faults=$(for page in README.md docs/*.md content/pictures/README.md; do
    grep -oE '`(src|tests|tools|content|schema|services|cmake|docs)/[A-Za-z0-9_./-]+' "$page" | tr -d '`' |
        while read -r file; do
            compgen -G "$file*" >/dev/null || [ -e "$generated/$file" ] || echo "$page names $file"
        done
    grep -oE '\]\([A-Za-z0-9_./-]*(#[^)]*)?\)' "$page" | tr -d '])(' |
        while IFS='#' read -r target heading; do
            target=${target:+$(dirname "$page")/$target}
            target=${target:-$page}
            if [ ! -e "$target" ]; then
                echo "$page leads to $target"
            elif [ -n "$heading" ]; then
                grep -E '^#+ ' "$target" | sed -E 's/^#+ //; s/[^A-Za-z0-9 _-]//g; s/ /-/g' | tr '[:upper:]' '[:lower:]' |
                    grep -qxF -- "$heading" || echo "$page leads to $target#$heading"
            fi
        done
done)
[ -z "$faults" ] || { echo "$faults"; exit 1; }
