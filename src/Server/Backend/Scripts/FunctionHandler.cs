using Orvo.Contract.Scripts;
using Orvo.Contract.Social;

namespace Orvo.Server.Backend.Scripts;

/// <summary>Functions of the social services, called by name. Profiles for now: the game reads its player's before it opens the garage.</summary>
internal sealed class FunctionHandler : Handler
{
    public FunctionHandler()
    {
        AskAbout(SocialFunctions.GetProfileDetail, profile => profile.ProfileId, player => Reply.Of(new ProfileDto
        {
            Id = player.Id,
            ProfileEntity = new()
            {
                Id = player.Id,
                Name = player.State.Name,
                BackgroundId = player.State.ProfileBackground,
                Career = new(player.State.Career.totalExperience, player.State.Career.premium),
            },
            Constraints = ProfileConstraints.Full,
        }));
        // Name and career are known better here than to whoever asks.
        Do(SocialFunctions.UpdateProfileDetail, (player, update) =>
        {
            if (update.BackgroundId < 0) throw new Refusal(ErrorCode.VALIDATION, "There is no such background.", nameof(update.BackgroundId));
            player.State.ProfileBackground = update.BackgroundId;
            return Reply.Done;
        });
    }
}
