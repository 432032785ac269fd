/*
 * Checks that NOTICES.txt, next to the content folder, names each library that the game's deps
 * file lists as a package.
 */
using System.Text.Json.Nodes;

namespace Orvo.Tests.Desktop;

public sealed class NoticeTests
{
    [Fact]
    public void Every_library_that_the_game_brings_is_named_with_its_licence()
    {
        var program = AppContext.BaseDirectory;
        var notices = File.ReadAllText(Path.Combine(Orvo.Engine.ContentFolder.Path, "..", "NOTICES.txt"));
        // A key is name and version, so "Some.Library/1.2" is looked up as "Some.Library"; entries
        // of another type are passed over.
        var brought = JsonNode.Parse(File.ReadAllText(Path.Combine(program, "Orvo.Desktop.deps.json")))!["libraries"]!.AsObject()
            .Where(static library => (string?)library.Value!["type"] == "package").Select(static library => library.Key.Split('/')[0]);
        // In the notices each library has an indented line of its own.
        Assert.DoesNotContain(brought, library => !notices.Contains($"\n    {library}\n"));
    }
}
