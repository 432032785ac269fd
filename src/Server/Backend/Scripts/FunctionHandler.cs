using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>Functions of the social services, called by name. Profiles for now: the game reads its player's before it opens the garage.</summary>
internal sealed class FunctionHandler : Handler
{
    public FunctionHandler()
    {
        AskAbout(SocialFunctions.GetProfile, profile => profile.ProfileId, player => Reply.Of(new
        {
            player.Id,
            ProfileEntity = new
            {
                player.Id,
                player.State.Name,
                ClanId = (string?)null,
                BackgroundId = player.State.ProfileBackground,
                Career = new { exp = player.State.Career.totalExperience, prem = player.State.Career.premium },
            },
            Constraints = new { LoadMainDetails = true, LoadInvites = true, LoadSeasonDetails = true },
        }));
        // Name and career are known better here than to whoever asks.
        Do(SocialFunctions.UpdateProfile, (player, update) =>
        {
            if (update.BackgroundId < 0) throw new Refusal(ErrorCode.VALIDATION, "There is no such background.", nameof(update.BackgroundId));
            player.State.ProfileBackground = update.BackgroundId;
            return Reply.Done;
        });
    }
}
