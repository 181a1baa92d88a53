/*
 * Fetches the social profile of a user from the server by id and passes the response to the shared
 * IPlayerSocialProfile, where readers find it. The player state isn't touched.
 */
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.Operations;

public static class PlayerDataCommands
{
    /// <summary>Loads a player's profile into <see cref="IPlayerSocialProfile"/>.</summary>
    public sealed record UpdateSocialProfile(long UserId) : IQueuedCommand
    {
        public sealed class Handler(IPlayerSocialProfile profile, IARPCExecutor executor, IARPCErrorHandler errors)
            : OnlineCommandHandler<UpdateSocialProfile, pexaDTO.SocialProfile>(executor, errors)
        {
            protected override MSP.Request Request => MSP.Request.GET_SOCIAL_PROFILE;

            /// <summary>
            /// No id is refused locally, so the server decides whether the user exists.
            /// </summary>
            protected override ValidationResult Validate(UpdateSocialProfile command) => ValidationResult.Valid;

            /// <summary>
            /// Request arguments must be a protobuf message, hence the wrapper around the plain
            /// number.
            /// </summary>
            protected override IMessage GetRequestArgs(UpdateSocialProfile command) =>
                new Int64Value { Value = command.UserId };

            protected override void HandleResponse(pexaDTO.SocialProfile response, UpdateSocialProfile command) =>
                profile.Update(response);
        }
    }
}
