namespace Pexa.Meta.Platform.Advertising;

public interface IPrivacyPolicyModel
{
    IReadOnlyReactiveProperty<bool> IsAgree { get; }
    void SetIAgree();
}

/// <summary>Always agrees: nobody gets as far as the login without accepting the terms.</summary>
public sealed class MockPrivacyPolicyModel : IPrivacyPolicyModel, IDisposable
{
    readonly ReactiveProperty<bool> _isAgree = new(true);

    public IReadOnlyReactiveProperty<bool> IsAgree => _isAgree;

    public void SetIAgree() { }

    public void Dispose() => _isAgree.Dispose();
}
