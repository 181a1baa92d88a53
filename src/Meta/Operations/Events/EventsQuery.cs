/*
 * Asks the JS rules which seasonal event is running and whether to show the community popup. Both
 * handlers only name the function, the converter and the argument; the decision is made in the
 * script.
 */
using Kestro.Networking;
using Pexa.Meta.Models.SeasonEvent;

namespace Pexa.Meta.Operations;

public static class SeasonEventQuery
{
    public sealed record GetCurrentEvent : IQuery<SeasonalEvent?>
    {
        public sealed class Handler(IServerTimeProvider serverTime) : JsQueryHandler<GetCurrentEvent, SeasonalEvent?>
        {
            protected override string GetJsFuncName => "getCurrentEvent";

            protected override IJsConverter<SeasonalEvent?> GetConverter(JsConverters converters) =>
                converters.SeasonalEventConverter;

            /// <summary>
            /// The event is chosen by server time in milliseconds, not by the device clock. Callers
            /// must be ready for a null event.
            /// </summary>
            protected override object GetJsArgs(GetCurrentEvent request) => serverTime.CurrentServerTimeMs();
        }
    }
}

public static class EventsQuery
{
    /// <summary>Whether the player should be invited to the community now.</summary>
    public sealed record ShowDiscordPopup : IQuery<bool>
    {
        public sealed class Handler : JsQueryHandler<ShowDiscordPopup, bool>
        {
            protected override string GetJsFuncName => "showDiscordPopup";

            protected override IJsConverter<bool> GetConverter(JsConverters converters) => CommonJsConverters.Bool;

            /// <summary>
            /// The script decides from the player's progress, taken from the current state at the
            /// time of the call.
            /// </summary>
            protected override object GetJsArgs(ShowDiscordPopup request) => State.State.GetJsProgress();
        }
    }
}
