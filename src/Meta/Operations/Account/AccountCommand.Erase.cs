/*
 * Schedules the erasure of the player's profile and cancels it again, as two queued commands to
 * the server that mirror each other. The ScheduledEraseDate in the local player state is the
 * switch between them: scheduling requires it to be empty, cancelling requires it to be set.
 * Neither command sends arguments, and each changes the date only once the server has answered.
 */
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Meta.Operations;

public static partial class AccountCommand
{
    public sealed record ScheduleProfileErase : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState playerState)
            : OnlineCommandHandler<ScheduleProfileErase, Kestro.Networking.Proto.Timestamp>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.SCHEDULE_PROFILE_ERASE;

            /// <summary>
            /// Stops a second request from being made while a date is already set, so an agreed
            /// date is not replaced by a later one.
            /// </summary>
            protected override ValidationResult Validate(ScheduleProfileErase command) =>
                Require.That(
                    playerState.State.ScheduledEraseDate.IsEmpty(),
                    "Failed to schedule profile erasure: eraseDate is already not empty."
                );

            protected override IMessage GetRequestArgs(ScheduleProfileErase command) => new Empty();

            /// <summary>
            /// The date is chosen by the server and copied into the player's existing timestamp.
            /// Going through Change keeps the edit inside the player state's own update.
            /// </summary>
            protected override void HandleResponse(
                Kestro.Networking.Proto.Timestamp response,
                ScheduleProfileErase command
            ) => playerState.Change(player => PlayerConverter.FillTimestamp(player.ScheduledEraseDate, response));
        }
    }

    public sealed record CancelScheduledProfileErase : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState playerState)
            : OnlineCommandHandler<CancelScheduledProfileErase, Empty>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.CANCEL_SCHEDULED_PROFILE_ERASE;

            protected override ValidationResult Validate(CancelScheduledProfileErase command) =>
                Require.That(
                    !playerState.State.ScheduledEraseDate.IsEmpty(),
                    "Failed to cancel scheduled profile erasure: eraseDate is empty."
                );

            protected override IMessage GetRequestArgs(CancelScheduledProfileErase command) => new Empty();

            /// <summary>
            /// The answer carries no data, so its arrival alone is the sign to empty the date.
            /// After that, a new erasure can be scheduled.
            /// </summary>
            protected override void HandleResponse(Empty response, CancelScheduledProfileErase command) =>
                playerState.Change(player => PlayerConverter.FillEmptyTimestamp(player.ScheduledEraseDate));
        }
    }
}
