/*
 * Checks how addresses are split and written again, which ones are refused, and which may be
 * contacted without encryption.
 */
#include <gtest/gtest.h>

#include "engine/http/WebAddress.h"

using engine::WebAddress;

TEST(WebAddress, TakesAnAddressApart) {
    // Scheme and host become lower case. The part after # is dropped, since it is never sent to a
    // host, and the file's name excludes the query.
    const auto address = WebAddress::parse("HTTPS://Host.example:8443/loc/1507.zip?t=4#x");
    ASSERT_TRUE(address);
    EXPECT_EQ(address->host, "host.example");
    EXPECT_EQ(address->port, "8443");
    EXPECT_EQ(address->target, "/loc/1507.zip?t=4");
    EXPECT_EQ(address->fileName(), "1507.zip");
    EXPECT_EQ(address->text(), "https://host.example:8443/loc/1507.zip?t=4");

    EXPECT_EQ(WebAddress::parse("wss://host")->text(), "wss://host/");
    EXPECT_EQ(WebAddress::parse("https://host?a=/b")->target, "/?a=/b");
    // Port 80 is the default of http, so the header omits it.
    EXPECT_EQ(WebAddress::parse("http://[::1]:80/")->hostHeader(), "[::1]");
}

TEST(WebAddress, RejectsInvalidAndUnsafeAddresses) {
    // The line break matters most: passed on, it would add a header to the request.
    for (const char* text :
         {"", "host/file", "file:///etc/passwd", "https://", "https:///x", "https://user@host/", "https://host:0/",
          "https://host:99999/", "https://host:/", "https://a b/", "https://h/\r\nX: y", "https://[::1/",
          "https://[host]/", "https://[::1]x/", "https://h\xc3\xb6st/"})
        EXPECT_FALSE(WebAddress::parse(text)) << text;
}

TEST(WebAddress, UnencryptedConnectionsAreOnlyAllowedToThisMachine) {
    for (const char* text : {"http://localhost/", "ws://127.0.0.1:9/", "http://[::1]/", "https://host/", "wss://host/"})
        EXPECT_TRUE(WebAddress::parse(text)->mayConnect()) << text;
    // A host that merely begins like a local name is another machine, and so is one in a private
    // network.
    for (const char* text :
         {"http://host/", "ws://10.0.0.1/", "http://127.0.0.1.example/", "http://localhost.example/"})
        EXPECT_FALSE(WebAddress::parse(text)->mayConnect()) << text;
}
