namespace Pexa.Meta.Platform.Accounts;

public enum QuorlIdEvent
{
    Guest,
    AutoSignInFailed,
    SignInFinished,
}

public enum QuorlIdErrorMessage
{
    Empty,
    UserCanceled,
    InvalidParameters,
}

/// <summary>As the account service writes it. No record, so that it can't be printed by mistake.</summary>
public sealed class QuorlIdToken
{
    /// <summary>Proves the account to the meta server.</summary>
    public string atk = "";

    /// <summary>Gets new tokens without the player.</summary>
    public string rtk = "";

    /// <summary>Milliseconds.</summary>
    public long refreshExpiresIn;

    /// <summary>Milliseconds since 1970, by this machine's clock.</summary>
    public long refreshExpiresAt;
}

public sealed record QuorlIdResult(QuorlIdToken? Token, QuorlIdErrorMessage ErrorMessage)
{
    public bool IsSucces => Token != null;

    public static QuorlIdResult Success(QuorlIdToken token) => new(token, QuorlIdErrorMessage.Empty);

    public static QuorlIdResult Error(QuorlIdErrorMessage message) => new(null, message);
}

/// <summary>Between the account and its sign-in screens, both ways. Nothing is kept for who listens later.</summary>
public interface IQuorlIdEventsProvider
{
    IObservable<QuorlIdEvent> OnEvent { get; }
    IObservable<QuorlIdResult> OnReceiveResult { get; }

    void PublishEvent(QuorlIdEvent what);
    void SetResult(QuorlIdResult result);
}

public sealed class QuorlIdEventsProvider : IQuorlIdEventsProvider
{
    readonly ReactiveEvent<QuorlIdEvent> _onEvent = new();
    readonly ReactiveEvent<QuorlIdResult> _onReceiveResult = new();

    public IObservable<QuorlIdEvent> OnEvent => _onEvent;
    public IObservable<QuorlIdResult> OnReceiveResult => _onReceiveResult;

    public void PublishEvent(QuorlIdEvent what) => _onEvent.Raise(what);

    public void SetResult(QuorlIdResult result) => _onReceiveResult.Raise(result);
}
