/*
 * Assembles the section "Game" from its own rows and those that features contribute. AddRows sets
 * the order from top to bottom and asks the features for their rows at three positions, so a new
 * feature needs no change here. The row of the language follows later switches by itself, and the
 * other rows act through callbacks.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform.Support;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.PresentationModels;

/// <summary>Where in the section "Game" the rows of a feature are inserted.</summary>
public enum GameSettingsPosition
{
    /// <summary>Above the first header.</summary>
    Top,

    /// <summary>Below the header of the account, above the terms of use.</summary>
    Account,

    /// <summary>
    /// Below the user agreement, at the end of the section.
    /// </summary>
    Bottom,
}

/// <summary>
/// Rows that a feature adds to the section "Game" of the settings. Bind the implementation in the container of the
/// menus or of the session.
/// </summary>
public interface IGameSettingsRows
{
    /// <summary>
    /// Compared once for each position while the section is built. It must stay the same meanwhile,
    /// or the rows could appear twice or not at all.
    /// </summary>
    GameSettingsPosition Position { get; }

    /// <summary>
    /// Called while the section is built, and again for each new build. Pass subscriptions to
    /// rows.Keep instead of holding them in the feature.
    /// </summary>
    void AddRows(SettingsBuilder rows);
}

public sealed class MainGameSettingsPresentationModel(
    IDialogDataQueue dialogs,
    IMainGameSettings settings,
    ILocalizationProvider localization,
    IApplicationDialogProvider applicationDialogs,
    IAppSettings<TermsOfUseSettings> termsOfUse,
    PlayerPrefsBase prefs,
    IGameRestarter restarter,
    IGameSettingsRows[] featureRows,
    IUserSupport userSupport
) : BaseSettingPresentationModel(dialogs, settings)
{
    public override SettingSection Type => SettingSection.Game;

    protected override void AddRows(SettingsBuilder rows)
    {
        AddFeatureRows(rows, GameSettingsPosition.Top);

        rows.AddHeader("section_game");
        rows.AddButton(
            "tech_support_title",
            "tech_support_button",
            ButtonState.White,
            "tech_support_desc",
            userSupport.ShowFaq
        );
        AddLanguage(rows);
        var shake = new RegulatoryCheckboxElementPresentationModel(
            settings.IsCameraShakeEnabled,
            LabelModel.Alias("camera_shake_settings")
        );
        // The callback ignores its argument and takes the state from the checkbox, whose value is
        // already a bool.
        rows.AddSetting(shake, "camera_shake_settings_description", _ => settings.SetCameraShakeState(shake.Value));

        rows.AddHeader("settings_account_section");
        AddFeatureRows(rows, GameSettingsPosition.Account);
        rows.AddButton(
            "terms_of_use_url",
            "go_to_page_button",
            ButtonState.Yellow,
            "terms_of_use_settings_desc",
            ShowTerms
        );
        rows.AddButton("user_agreement", "revoke_agreement", ButtonState.Red, "user_agreement_desc", RevokeAgreement);
        AddFeatureRows(rows, GameSettingsPosition.Bottom);
    }

    void AddFeatureRows(SettingsBuilder rows, GameSettingsPosition position)
    {
        // Features with the same position keep the order of the injected array.
        foreach (var feature in featureRows.Where(feature => feature.Position == position))
            feature.AddRows(rows);
    }

    void AddLanguage(SettingsBuilder rows)
    {
        var row = new RegulatoryButtonElementPresentationModel(
            Title(),
            RegulatoryButtonElementPresentationModel.ButtonOf("language_button", ButtonState.Yellow)
        );
        rows.AddElementWithDescription(
            row,
            LabelModel.Alias("language_settings"),
            LabelModel.Alias("language_settings_desc")
        );
        rows.Keep(row.Clicks.Subscribe(_ => applicationDialogs.ShowChooseLanguagePopup()));

        localization.LanguageSwitched += UpdateTitle;
        // Removing the handler works because both uses of UpdateTitle give equal delegates.
        // Without this, the localization provider would keep the row alive and go on updating it.
        rows.Keep(Disposable.Create(() => localization.LanguageSwitched -= UpdateTitle));

        // The enum name of the language serves as the key of its translated name: for Russian, the
        // text under "Russian" is looked up and inserted into "language_title".
        LabelModel Title() =>
            LabelModel.Alias("language_title", localization.Get(localization.Language.ToString()).Value);

        void UpdateTitle() => row.UpdateTitleLabel(Title());
    }

    void ShowTerms() => DataQueue.Enqueue(new WebViewDialogData(termsOfUse.Settings.TermsOfUseUrl));

    void RevokeAgreement()
    {
        // The consent is withdrawn before the restart, so that the new start already finds it
        // missing.
        prefs.SetPrivacyPolicyAgreed(false);
        restarter.Restart("Revoke privacy policy");
    }
}
