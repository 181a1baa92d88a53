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

/// <summary>The tokens in the form in which the account service sends them. This is a class and no record, so that the
/// tokens can't be printed by mistake.</summary>
public sealed class QuorlIdToken
{
    /// <summary>The access token, which proves the account to the meta server.</summary>
    public string atk = "";

    /// <summary>The refresh token, which gets new tokens without asking the player.</summary>
    public string rtk = "";

    /// <summary>Milliseconds for which the refresh token is valid.</summary>
    public long refreshExpiresIn;

    /// <summary>When the refresh token expires, in milliseconds since 1970 by this machine's clock.</summary>
    public long refreshExpiresAt;
}

public sealed record QuorlIdResult(QuorlIdToken? Token, QuorlIdErrorMessage ErrorMessage)
{
    public bool IsSucces => Token != null;

    public static QuorlIdResult Success(QuorlIdToken token) => new(token, QuorlIdErrorMessage.Empty);

    public static QuorlIdResult Error(QuorlIdErrorMessage message) => new(null, message);
}

/// <summary>Passes events between the account service and its sign-in screens, in both directions. Late subscribers
/// don't get earlier events.</summary>
public interface IQuorlIdEventsProvider
{
    IObservable<QuorlIdEvent> OnEvent { get; }
    IObservable<QuorlIdResult> OnReceiveResult { get; }

    void PublishEvent(QuorlIdEvent signInEvent);
    void SetResult(QuorlIdResult result);
}

public sealed class QuorlIdEventsProvider : IQuorlIdEventsProvider
{
    readonly ReactiveEvent<QuorlIdEvent> _onEvent = new();
    readonly ReactiveEvent<QuorlIdResult> _onReceiveResult = new();

    public IObservable<QuorlIdEvent> OnEvent => _onEvent;
    public IObservable<QuorlIdResult> OnReceiveResult => _onReceiveResult;

    public void PublishEvent(QuorlIdEvent signInEvent) => _onEvent.Raise(signInEvent);

    public void SetResult(QuorlIdResult result) => _onReceiveResult.Raise(result);
}
