/*
 * Changes the avatar, frame and background of the player's profile as one step. The handler checks
 * ownership in the player state, writes the three ids to the new state and builds a request with
 * the same ids for the server.
 */
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.Operations;

public static partial class ProfileCommand
{
    public sealed record ApplyProfileCustomization(int Avatar, int Frame, int Background) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<ApplyProfileCustomization>(committer, playerState)
        {
            protected override bool Validate(ApplyProfileCustomization request, Player state)
            {
                var owned = state.PlayerCustomization;
                // One locked item refuses the whole change. The caller therefore has to pass the
                // current id for a part that should stay the same.
                return owned.IsCustomizationUnlocked(request.Avatar, CustomizationType.Avatar)
                    && owned.IsCustomizationUnlocked(request.Frame, CustomizationType.Frame)
                    && owned.IsCustomizationUnlocked(request.Background, CustomizationType.Bg);
            }

            protected override void Handle(ApplyProfileCustomization request, Player newState)
            {
                // No further check is made here; the ids rely on Validate having accepted them.
                newState.PlayerCustomization.AvatarId = request.Avatar;
                newState.PlayerCustomization.FrameId = request.Frame;
                newState.PlayerCustomization.BackgroundId = request.Background;
            }

            protected override MSP.Request GetOfflineRequest(
                ApplyProfileCustomization request,
                Player state,
                out IMessage message
            )
            {
                // Filled from the command, the same source as the state change, so that the server
                // and the local state get equal ids.
                message = new pexaDTO.ChangeCustomizationRequest
                {
                    AvatarId = request.Avatar,
                    FrameId = request.Frame,
                    BackgroundId = request.Background,
                };
                return MSP.Request.CHANGE_CUSTOMIZATION;
            }
        }
    }
}
