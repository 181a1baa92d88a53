namespace Pexa.Common.QualificationScene;

/// <summary>Settings of the scene after a round, in which the eliminated heroes fall and the others are shown. Times
/// are in seconds, animations are clips by name.</summary>
public sealed class QualificationStageSettings : IInterRoundSceneSettings
{
    public float DropoutDelay { get; init; }
    public float DropoutLength { get; init; }
    public bool IncludeDisappearPhase { get; init; }
    public float DisappearPhaseMinDelay { get; init; }
    public float DisappearPhaseMaxDelay { get; init; }
    public float DisappearPhaseLength { get; init; }
    public Hash128[] DropoutWaitingAnimationList { get; init; } = [];
    public Hash128[] DropoutAnimationList { get; init; } = [];
    public Hash128[] DisappearAnimationList { get; init; } = [];
    public ImpactEffectActionPreset DropoutFX { get; init; }
    public ImpactEffectActionPreset CharacterDisappearFX { get; init; }
    public ImpactEffectActionPreset WinnerFX { get; init; }
    public float NextStageDelay { get; init; }
    public Hash128 SceneHash { get; init; }

    /// <summary>Maximum duration of the whole scene.</summary>
    public float TotalLength =>
        DropoutDelay
        + DropoutLength
        + (IncludeDisappearPhase ? DisappearPhaseMaxDelay + DisappearPhaseLength : 0)
        + NextStageDelay;
}

public struct QualificationStageSettingsRepositoryRef
    : IComponent,
        IInterRoundSceneSettingsRepositoryRef<QualificationStageSettings>
{
    public InterRoundSceneSettingsRepository<QualificationStageSettings> SettingsRepository { get; set; }
}
