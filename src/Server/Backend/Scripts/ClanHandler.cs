using Orvo.Contract.Scripts;

namespace Orvo.Server.Backend.Scripts;

/// <summary>The rules of clans, which the game reads before it opens the garage.</summary>
internal sealed class ClanHandler : Handler
{
    public ClanHandler(BackendOptions options)
    {
        var rules = new Reply(File.ReadAllText(Path.Combine(options.Content, "economy", "clans.json")));
        Ask(ClanScripts.GetMetaData, _ => rules);
    }
}
