namespace Pexa.Meta.PresentationModels;

/// <summary>A count-down.</summary>
public interface ITimerLabelModel
{
    DateTime EndTimer { get; }

    /// <summary>Alias of a text that stands before the time. Null for none.</summary>
    string? Alias { get; }
}

public sealed record TimerLabelModel(DateTime EndTimer, string? Alias = null) : ITimerLabelModel;
