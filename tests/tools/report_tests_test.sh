#!/usr/bin/env bash
# What CTest says of programs that pass, fail and crash side by side becomes one line for each, and a failure.
set -euo pipefail

report_tests=$(realpath "$(dirname "$0")/../../tools/report_tests")
said=$(mktemp)
trap 'rm "$said"' EXIT

report() { "$report_tests" Pattern &>"$said" || echo "status $?" >>"$said"; }

report <<'END'
      Start  8: room:loader:2/2
      Start 15: room:loader:1/2
8: Test timeout computed to be: 600
15: Test timeout computed to be: 600
8: [ RUN      ] Zips.Open
15: [ RUN      ] Zips.Close
8: zip_test.cpp:5: Failure
8: [  FAILED  ] Zips.Open (3 ms)
15: [       OK ] Zips.Close (3 ms)
8: [ RUN      ] Zips.Grow
8: [       OK ] Zips.Grow (3 ms)
8: [  FAILED  ] Zips.Open
15: [ RUN      ] Zips.Shrink
1/4 Test  #8: room:loader:2/2 ..................***Failed    0.98 sec
      Start  1: room:ui/controls:1/1
15: shrinking
      Start  2: tools/check
2/4 Test #15: room:loader:1/2 ..................Subprocess aborted***Exception:   1.04 sec
3/4 Test  #1: room:ui/controls:1/1 .............   Passed    0.10 sec
4/4 Test  #2: tools/check ......................   Passed    0.25 sec
Total Test time (real) =   2.1 sec
END
diff --unified - "$said" <<'END'
[ RUN      ] Zips.Open
zip_test.cpp:5: Failure
[  FAILED  ] Zips.Open (3 ms)
[ RUN      ] Zips.Shrink
shrinking
[  FAILED  ] loader: Subprocess aborted
loader                       2 passed    2.02 s   2 FAILED
tools/check                  1 passed    0.25 s
3 passed, 2 failed
status 1
END

report <<<'Total Test time (real) =   2.1 sec'
diff --unified - "$said" <<'END'
No test matches 'Pattern'.
status 1
END

report <<<'Segmentation fault'
diff --unified - "$said" <<'END'
Segmentation fault
CTest did not run to its end.
status 1
END
