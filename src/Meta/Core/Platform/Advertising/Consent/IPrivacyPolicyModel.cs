namespace Pexa.Meta.Platform.Advertising;

public interface IPrivacyPolicyModel
{
    IReadOnlyReactiveProperty<bool> IsAgree { get; }
    void SetIAgree();
}

/// <summary>The policy always counts as accepted, because nobody can reach the login without accepting the
/// terms.</summary>
public sealed class MockPrivacyPolicyModel : IPrivacyPolicyModel, IDisposable
{
    readonly ReactiveProperty<bool> _isAgree = new(true);

    public IReadOnlyReactiveProperty<bool> IsAgree => _isAgree;

    public void SetIAgree() { }

    public void Dispose() => _isAgree.Dispose();
}
