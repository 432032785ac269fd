using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

public partial class PlayfabController
{
    /// <summary>The rules that clans live by. They stay text until somebody reads them.</summary>
    public async Task GetClanData()
    {
        var social = Social.Now;
        social.ClanRules = await ServerApi.Clan.GetMetaData().Needed();
    }
}
