namespace Pexa.Common.LocoStateMachine.Serialization;

/// <summary>How a measured value is held against an authored one: "measured is greater than authored".</summary>
public enum CompareType
{
    Equal,
    NotEqual,
    Greater,
    GreaterOrEqual,
    Less,
    LessOrEqual,
}
