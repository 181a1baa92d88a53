namespace Pexa.Meta.PresentationModels;

/// <summary>The player's id, for when he asks for help.</summary>
public interface IUserInfoPresentationModel
{
    IObservable<bool> IsVisible { get; }

    /// <summary>Null while it is hidden or there is no player yet.</summary>
    IObservable<ILabelModel?> UserInfoLabel { get; }
    void SetVisibility(bool isVisible);
    void ShareCode();
}

public interface IUserInfoPresentationModelFactory
{
    IUserInfoPresentationModel Create();
}
