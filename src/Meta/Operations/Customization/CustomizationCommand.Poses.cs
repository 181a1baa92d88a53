/*
 * Sets or removes the taunt for a victory or a defeat, as offline commands. Both commands go
 * through GetPose and SetPose, which map the PoseType to one of two fields of the player's
 * customization; removing a pose means storing EMPTY_ID there. Validate logs and refuses a change
 * that would have no effect, or a taunt that is still locked.
 */
using CustomizationType = pexaDTO.CustomizationType;
using Empty = Google.Protobuf.WellKnownTypes.Empty;
using Int32Value = Google.Protobuf.WellKnownTypes.Int32Value;

namespace Pexa.Meta.Operations;

public static partial class CustomizationCommand
{
    public enum PoseType
    {
        Win,
        Defeat,
    }

    public sealed record SetPoseCommand(int ID, PoseType Type) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<SetPoseCommand>(committer, playerState)
        {
            /// <summary>
            /// The second check runs only if the first one holds, so a locked taunt logs a single
            /// error.
            /// </summary>
            protected override bool Validate(SetPoseCommand request, Player state) =>
                Require.OrLog(
                    state.IsCustomizationUnlocked(CustomizationType.Taunt, request.ID),
                    $"Taunt {request.ID} is locked"
                )
                && Require.OrLog(GetPose(state, request.Type) != request.ID, $"Taunt {request.ID} is already equipped");

            protected override void Handle(SetPoseCommand request, Player newState) =>
                SetPose(newState, request.Type, request.ID);

            protected override MSP.Request GetOfflineRequest(SetPoseCommand request, Player state, out IMessage message)
            {
                message = new Int32Value { Value = request.ID };
                // The message holds nothing but the taunt's id, so the choice of request is what
                // tells the server which pose to change.
                return request.Type == PoseType.Win
                    ? MSP.Request.CHANGE_VICTORY_TAUNT
                    : MSP.Request.CHANGE_DEFEAT_TAUNT;
            }
        }
    }

    public sealed record RemovePoseCommand(PoseType Type) : ICommand
    {
        public sealed class Handler(IOfflineModificationCommitter committer, PlayerState playerState)
            : OfflineCommandHandler<RemovePoseCommand>(committer, playerState)
        {
            protected override bool Validate(RemovePoseCommand request, Player state) =>
                Require.OrLog(!GetPose(state, request.Type).IsEmpty(), $"{request.Type} pose is already empty");

            protected override void Handle(RemovePoseCommand request, Player newState) =>
                SetPose(newState, request.Type, PlayerStateConstants.EMPTY_ID);

            protected override MSP.Request GetOfflineRequest(
                RemovePoseCommand request,
                Player state,
                out IMessage message
            )
            {
                // The request type alone says which pose to clear, so the message has no content.
                message = new Empty();
                return request.Type == PoseType.Win
                    ? MSP.Request.REMOVE_VICTORY_TAUNT
                    : MSP.Request.REMOVE_DEFEAT_TAUNT;
            }
        }
    }

    /// <summary>
    /// Like SetPose, this treats each value other than Win as Defeat. A third PoseType would
    /// therefore read and write DefeatTaunt until it gets its own branch in both helpers and in
    /// both GetOfflineRequest methods.
    /// </summary>
    static int GetPose(Player player, PoseType type) =>
        type == PoseType.Win ? player.PlayerCustomization.VictoryTaunt : player.PlayerCustomization.DefeatTaunt;

    static void SetPose(Player player, PoseType type, int taunt)
    {
        if (type == PoseType.Win)
            player.PlayerCustomization.VictoryTaunt = taunt;
        else
            player.PlayerCustomization.DefeatTaunt = taunt;
    }
}
