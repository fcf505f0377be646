# The libraries that the project stands on. Their packages are listed in tools/packages.txt.

find_package(Threads REQUIRED)
find_package(fmt REQUIRED)
find_package(pugixml REQUIRED)
find_package(simdjson REQUIRED)
find_package(ZLIB REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(Protobuf REQUIRED) # for tests and benchmarks alone
find_package(PkgConfig REQUIRED)
pkg_check_modules(Curl REQUIRED IMPORTED_TARGET GLOBAL libcurl)
pkg_check_modules(Httplib REQUIRED IMPORTED_TARGET GLOBAL cpp-httplib)
pkg_check_modules(LuaJIT REQUIRED IMPORTED_TARGET GLOBAL luajit)
pkg_check_modules(Nettle REQUIRED IMPORTED_TARGET GLOBAL nettle)
pkg_check_modules(PCRE2 REQUIRED IMPORTED_TARGET GLOBAL libpcre2-8)
pkg_check_modules(Zip REQUIRED IMPORTED_TARGET GLOBAL libzip)
