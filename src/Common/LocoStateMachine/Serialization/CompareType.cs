namespace Pexa.Common.LocoStateMachine.Serialization;

/// <summary>How a measured value is compared with the authored one: "greater" means that the measured value is
/// greater.</summary>
public enum CompareType
{
    Equal,
    NotEqual,
    Greater,
    GreaterOrEqual,
    Less,
    LessOrEqual,
}
