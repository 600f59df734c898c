/** The language model that looks for appointments on the user's own machine. */
export const calendarParserModelId = 'Qwen2.5-0.5B-Instruct-q4f16_1-MLC'
