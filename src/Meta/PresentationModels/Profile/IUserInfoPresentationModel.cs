namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the player's id, which the support team asks for.</summary>
public interface IUserInfoPresentationModel
{
    IObservable<bool> IsVisible { get; }

    /// <summary>Null while the id is hidden or not known yet.</summary>
    IObservable<ILabelModel?> UserInfoLabel { get; }
    void SetVisibility(bool isVisible);
    void ShareCode();
}

public interface IUserInfoPresentationModelFactory
{
    IUserInfoPresentationModel Create();
}
