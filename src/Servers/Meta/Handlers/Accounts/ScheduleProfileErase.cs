/*
 * Schedules the erasure if the rules allow it and none is scheduled yet, and answers with the
 * date.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Sets the date of the player's erasure. The first login after that date erases the player.</summary>
sealed class ScheduleProfileErase : MetaHandler<Empty>
{
    sealed record Settings(bool IsDeletionAvailable, int DeletionDelayInDays);

    protected override IMessage? Handle(MetaCall call, Empty request)
    {
        var settings = call.Rules.Call<Settings>("getAccountDeletionSettings", new { });
        MetaError.Unless(settings.IsDeletionAvailable, RequestErrorCode.InvalidAccountEraseSettings);
        // A second request can't move the date. The player has to cancel the first one before.
        MetaError.Unless(call.Player.ScheduledEraseDate == null, RequestErrorCode.InvalidAccountEraseState);
        // Times are in milliseconds: a delay of 14 days adds 14 * 86,400,000 = 1,209,600,000.
        call.Player.ScheduledEraseDate = Stamp.At(
            call.Now + settings.DeletionDelayInDays * TimeSpan.MillisecondsPerDay
        );
        return call.Player.ScheduledEraseDate;
    }
}
