using Orvo.Contract.Scripts;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>Answers what players ask about others, and changes what others see of a player.</summary>
internal sealed class ProfileFunctions : Handler
{
    public ProfileFunctions(ClanViews views, ClanNews news)
    {
        Ask(SocialFunctions.GetProfileDetail, async (_, query) => Reply.Of(await views.Profile(query.ProfileId, query.Constraints)));
        Ask(SocialFunctions.GetProfilesDetails, async (_, query) => Reply.Of(await views.Profiles(query.ProfileIds, query.Constraints)));
        // Only the background is taken from the request: the server itself knows the player's name and career.
        Do(SocialFunctions.UpdateProfileDetail, (player, update) =>
        {
            if (update.BackgroundId < 0) throw new Refusal(ErrorCode.VALIDATION, "There is no such background.", nameof(update.BackgroundId));
            player.State.ProfileBackground = update.BackgroundId;
            player.Tidings = () => news.ProfileChanged(player.Id);
            return Reply.Done;
        });
    }
}
