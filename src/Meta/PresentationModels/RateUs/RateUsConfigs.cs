namespace Pexa.Meta.PresentationModels;

public readonly record struct TimeAmount(int Seconds = 0, int Minutes = 0, int Hours = 0)
{
    public static TimeAmount FromSeconds(int seconds) => new(Seconds: seconds);

    public static TimeAmount FromMinutes(int minutes) => new(Minutes: minutes);

    public static TimeAmount FromHours(int hours) => new(Hours: hours);

    public TimeSpan ToTimeSpan() => new(Hours, Minutes, Seconds);
}

/// <summary>How long the request to rate the game is postponed.</summary>
public sealed class RateUsAskLaterConfig
{
    public TimeAmount DelayBeforeRetry { get; set; } = TimeAmount.FromHours(24);
    public TimeAmount DelayWhenFirstTime { get; set; } = TimeAmount.FromHours(24);
    public TimeAmount DelayWhenNoTimeRemaining { get; set; } = TimeAmount.FromSeconds(5);
}

/// <summary>
/// Numbers of matches after which a build without rule scripts asks for a rating. This game doesn't use them; its rule
/// <c>Lobby.rateUs</c> decides.
/// </summary>
public sealed class RateUsGameTriggersConfig
{
    public AskedLaterTrigger WhenAskedLater { get; set; } = new();
    public TrivialTrigger Trivial { get; set; } = new();

    public sealed record AskedLaterTrigger(int MatchesToPlayAmount = 3, int MatchesToPlayUntilFinalAmount = 2);

    public sealed record AfterTutorTrigger(int MatchesAmount = 2, int TargetRound = 2);

    public sealed class TrivialTrigger
    {
        public AfterTutorTrigger AfterTutor { get; set; } = new();
    }
}
